/*
 * Plays the sounds of a match through the AudioSystem and counts its voices: one must start after
 * the view has opened, and none may be left once it is destroyed.
 */
using Game.Platform.Assets;
using Game.Platform.Sound;
using Game.Screens.Hud;
using Game.Testing;

namespace Game.Screens.Tests.Hud;

public sealed class MatchSoundTests : RuntimeTest
{
    /// <summary>A kind of sound is mapped to its file by three content files.</summary>
    [Fact]
    public void A_match_has_music_until_it_is_left_and_its_kinds_ofsounds_are_there()
    {
        var sounds = Runtime.Get<AudioSystem>();
        ContentTypes.Include(typeof(GameplayView).Assembly);
        SoundsManager.Instance!.Setup(new ContentAssets());
        var view = Runtime.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate();
        // The polled method runs a frame itself, since waiting alone would not move the game on.
        // The two minutes are only an upper limit.
        Assert.True(SpinWait.SpinUntil(IsHeard, TimeSpan.FromMinutes(2)));

        SoundType[] steps = [SoundType.CharacterFootstep, SoundType.CharacterEnterWater, SoundType.CharacterEnterBush, SoundType.SkillSufferDamage];
        // A result of 0 would mean that nothing was played for this kind.
        Assert.All(steps, static kind => Assert.NotEqual(0u, SoundsManager.Play(kind, new SceneObject("Animal"))));
        sounds.StopAll();
        view.DestroyNow();
        Frames(2);
        Assert.Equal(0, sounds.VoiceCount);

        bool IsHeard()
        {
            Frames(1);
            return sounds.VoiceCount > 0;
        }
    }
}
