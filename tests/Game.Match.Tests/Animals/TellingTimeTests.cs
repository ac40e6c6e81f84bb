using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Specials;
using Game.Testing;

namespace Game.Match.Tests.Animals;

/// <summary>Looks that tell players how long a special still lasts.</summary>
public sealed class TellingTimeTests : RuntimeTest
{
    [Fact]
    public void The_shadow_of_a_flying_eagle_grows_until_it_lands()
    {
        var player = Show("eagle");
        var shadow = player.Character!.GetComponentInChildren<FlyDiveShadowAnimationController>(includeInactive: true)!;
        Assert.False(shadow.SceneObject.ActiveSelf);

        player.StartSpecialAnim(new SpecialProperties("FlyDive", Duration: 3, TravelTime: 3));
        player.ForceHidePlayerRenderer(true);
        var sizes = new List<float>();
        for (var i = 0; i < 3; i++)
        {
            Frames(59);
            sizes.Add(shadow.Transform.LocalScale.Z);
            Assert.True(shadow.GetComponentInChildren<SpriteRenderer>()!.Enabled);
        }

        Assert.Equal(sizes.Order(), sizes);
        Assert.Equal(1, sizes[^1], 0.03f);

        // What hides the eagle from others hides its shadow, too.
        player.SetOpacity(0, force: true);
        Frames(1);
        Assert.False(shadow.GetComponentInChildren<SpriteRenderer>()!.Enabled);

        // Until the eagle has landed, its body casts no second shadow.
        var body = player.Character.Look.Body;
        Assert.DoesNotContain(body, static renderer => renderer.Shadows == ShadowCasting.On);

        player.EndSpecialAnim(new SpecialProperties("FlyDive"));
        Assert.False(shadow.SceneObject.ActiveSelf);
        Assert.Contains(body, static renderer => renderer.Shadows == ShadowCasting.On);

        // Another player sees the eagle only in its last second.
        player.StartSpecialAnim(new SpecialProperties("FlyDive", Duration: 1, TravelTime: 3));
        Frames(1);
        Assert.InRange(shadow.Transform.LocalScale.Z, sizes[1], sizes[2]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_moon_over_a_howling_wolf_wanes_and_sets(bool isPrimal)
    {
        var player = Show("wolf");
        Howl("StartSkillAnim");
        Assert.Empty(Moons());

        Howl("Howl_1");
        Howl("HowlUpdateTimer");
        Frames(30);
        var moon = Assert.Single(Moons());
        Assert.Equal(isPrimal, moon.Name == "PrimalMoon");

        var (early, late) = (Darkness(), 0f);
        Frames(60);
        late = Darkness();
        Assert.True(late > early + 30);

        Frames(60);
        Assert.Empty(Moons());

        // A howl of its friend has the same effect on the wolf, but it is not this wolf that howls.
        player.Status.StartEffect(EffectType.HowlSpecial, 0);
        Assert.Empty(Moons());

        // The same is true of a wolf that was helped up after its own howls.
        player.EndSpecialAnim(new SpecialProperties("Howl", Duration: 2));
        player.ShowGroundAnim();
        player.ShowReviveAnim();
        player.Status.StartEffect(EffectType.HowlSpecial, 0);
        Assert.Empty(Moons());

        void Howl(string step) => player.StartSpecialAnim(new SpecialProperties(step, Duration: 2, Radius: 5, IsPrimal: isPrimal));

        float Darkness() => moon.Transform.Find("Ball")!.LocalEulerAngles.Y;

        IEnumerable<HowlMoon> Moons() => player.GetComponentsInChildren<HowlMoon>();
    }

    private PlayerRenderer Show(string animal)
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var character = Runtime.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.First(found => found.Key == animal);
        var player = PlayerRenderer.Attach(new SceneObject("Player"), character.Skin.Model!, character);
        Frames(2);
        return player;
    }
}
