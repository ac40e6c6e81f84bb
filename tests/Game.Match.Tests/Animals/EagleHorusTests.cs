/*
 * Runs the eagle's renderer alone, without a match, and checks when its particle effects show. The
 * constructor builds the eagle from the character config and lets it settle, and xUnit repeats
 * that for each test case. The tests then start an animation, advance time with Frames and ask
 * IsSeen about a named part.
 */
using Engine.Particles;
using Game.Match.Animals;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class EagleHorusTests : RuntimeTest
{
    private readonly EagleRenderer _eagle;

    public EagleHorusTests()
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var character = Runtime.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.First(static animal => animal.Key == "eagle");
        // The skin is chosen by its position, so the tests depend on the order of the skins in the
        // config.
        var skin = character.Skins[2];
        var place = new SceneObject("Menu");
        _eagle = (EagleRenderer)CharacterRenderer.Create(skin.Model!, character.LoadRendererTemplate(skin), place);
        _eagle.Setup(character, place, withSound: false, firstSoundDisabled: false);
        Frames(30);
        Assert.False(IsSeen("Flash") || IsSeen("Sun") || IsSeen("Sand"));
    }

    [Fact]
    public void Its_clips_start_a_show_of_its_own_each_time_it_greets()
    {
        // The second round shows that the effect can start again after it has ended.
        for (var i = 0; i < 2; i++)
        {
            _eagle.ForcePlayCharStore();
            Frames(60);
            Assert.True(IsSeen("Flash"));

            Frames(240);
            Assert.False(IsSeen("Flash"));
        }
    }

    [Fact]
    public void It_takes_off_out_of_sand_and_the_sun_stays_behind_it_as_long_as_it_wins()
    {
        _eagle.SceneObject.SetActive(false);
        _eagle.SceneObject.SetActive(true);
        _eagle.ResetAnimation();
        _eagle.PlayFlyAnimation();
        Frames(12);
        Assert.True(IsSeen("Sand"));

        _eagle.SetupWinAnimation();
        Frames(60);
        // Looks at the sun 60, 300 and 540 frames after the win began, so an effect that plays
        // only once would be noticed.
        for (var i = 0; i < 3; i++)
        {
            Assert.True(IsSeen("Sun"));
            Frames(240);
        }
    }

    /// <summary>
    /// A part counts as seen only if it is active and has live particles; an active but empty
    /// system does not count. A wrong name throws instead of returning false.
    /// </summary>
    private bool IsSeen(string part) => _eagle.Transform.FindDeep(part)!.SceneObject is { ActiveInHierarchy: true } found && found.GetComponentInChildren<ParticleSystem>()!.ParticleCount > 0;
}
