/*
 * Checks which sounds the panther's voice makes, using a sound controller and the audio system
 * without a match. Both tests call the controller directly and compare AudioSystem.VoiceCount
 * before and after, which also reveals sounds that ought not to be there. MakePanther prepares the
 * assets, the sound bank and the controller.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class PantherVoiceTests : RuntimeTest
{
    [Fact]
    public void It_is_heard_when_it_leaps_but_not_when_it_hides()
    {
        var (voice, audio) = MakePanther();
        var before = audio.VoiceCount;
        voice.StartSpecial(new SpecialProperties("Invisibility"));
        Assert.Equal(before, audio.VoiceCount);
        voice.StartSpecial(new SpecialProperties("Jump"));
        Assert.True(audio.IsPlaying("PantherPounce"));
        Assert.True(audio.IsPlaying("PantherSpecial"));
    }

    [Fact]
    public void It_purrs_once_each_time_it_aims_its_leap()
    {
        var (voice, audio) = MakePanther();
        var data = new NetworkData();
        // The subcategory alone marks this profile as the leap. The other one is built from empty
        // data and stands for any different weapon, at which the panther stays silent.
        data.Set((byte)SkillSubCategory.HideAndPounce, NetworkDataType.SubCategory);
        var (pounce, bow) = (new SkillProfile(data), new SkillProfile(new NetworkData()));
        var before = audio.VoiceCount;
        voice.UpdateAimRotation(bow, Vector2.UnitX, isCancelling: false);
        Assert.Equal(before, audio.VoiceCount);
        voice.UpdateAimRotation(pounce, Vector2.UnitX, isCancelling: false);
        // Turning the aim calls the method again, yet the count may rise by only one in total.
        voice.UpdateAimRotation(pounce, Vector2.UnitY, isCancelling: false);
        Assert.Equal(before + 1, audio.VoiceCount);
        Assert.True(audio.IsPlaying("PantherLurk"));
    }

    private (PantherSoundController Voice, AudioSystem Audio) MakePanther()
    {
        // The content types have to be known before the assets that use them are loaded. The two
        // frames at the end let the unawaited bank and the new controller get started.
        ContentTypes.Include(typeof(CharacterSoundController).Assembly);
        var (assets, audio) = (Runtime.Get<AssetDatabase>(), Runtime.Get<AudioSystem>());
        var characters = assets.Load<CharactersConfigObject>("CharactersConfigData")!;
        characters.Setup([new AllowedCharConfig("panther", [0])]);
        audio.AddBank("PantherVoice", assets.Load<AudioBank>("PantherVoice")!).Forget();
        var voice = CharacterSoundController.Attach(new SceneObject("Panther"), characters, new PlayerProfile("Ada", "p", "panther"));
        Frames(2);
        // The cast is a check as well: it throws if the "panther" profile has been given a
        // different kind of controller.
        return ((PantherSoundController)voice, audio);
    }
}
