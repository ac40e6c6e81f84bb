using Game.Match.Animals;
using Game.Match.Players;
using Game.Match.Specials;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class PantherVoiceTests : RuntimeTest
{
    [Fact]
    public void It_is_heard_when_it_leaps_but_not_when_it_hides()
    {
        ContentTypes.Include(typeof(CharacterSoundController).Assembly);
        var (assets, audio) = (Runtime.Get<AssetDatabase>(), Runtime.Get<AudioSystem>());
        var characters = assets.Load<CharactersConfigObject>("CharactersConfigData")!;
        characters.Setup([new AllowedCharConfig("panther", [0])]);
        audio.AddBank("PantherVoice", assets.Load<AudioBank>("PantherVoice")!).Forget();
        var voice = CharacterSoundController.Attach(new SceneObject("Panther"), characters, new PlayerProfile("Ada", "p", "panther"));
        Frames(2);
        var before = audio.VoiceCount;
        voice.StartSpecial(new SpecialProperties("Invisibility"));
        Assert.Equal(before, audio.VoiceCount);
        voice.StartSpecial(new SpecialProperties("Jump"));
        Assert.Equal(before + 1, audio.VoiceCount);
    }
}
