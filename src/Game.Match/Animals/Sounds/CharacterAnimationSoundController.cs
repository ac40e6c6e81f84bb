using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds that an animal's animations ask for.</summary>
public sealed partial class CharacterAnimationSoundController : GameBehaviour
{
    private const float FirstSoundSeconds = 0.2f;

    private CharacterObject? _characterObject;
    private SharedSwitch _muted;

    [Dependency] private static partial AudioSystem Audio { get; }

    /// <summary>True if the sounds of animations in the menus may play.</summary>
    public bool IsLobbyEnabled { get; set; }

    public void Setup(CharacterObject character, bool isMuted)
    {
        _characterObject = character;
        SetMuted(isMuted);
    }

    /// <summary>
    /// Mutes the animal or ends that. Several callers may mute it at once, so it sounds again only when all of them have ended that.
    /// </summary>
    public void SetMuted(bool status) => _muted.Set(status);

    /// <summary>Mutes the animal briefly, so that its first animation makes no sound.</summary>
    public void DisableFirstSound()
    {
        SetMuted(true);
        StartRoutine(Reenable());

        IEnumerable<Wait> Reenable()
        {
            // The animation only begins in the next frame, which may take longer than the time below while a screen loads.
            yield return Wait.NextFrame;
            yield return Wait.Seconds(FirstSoundSeconds);
            SetMuted(false);
        }
    }

    public void ExecuteSoundEvent(SoundType soundType)
    {
        if (!_muted.IsOn)
            Play(soundType);
    }

    /// <summary>Sets the volume as a share of the usual one, from 0 to 1.</summary>
    public void SetVolume(float factor) => Audio.SetVolume(factor, SceneObject);

    public void ForceStopIdleSound() => Play(SoundType.CharacterVOLobbyStopIdle);

    public void ForceStopLobbyReactionSound() => Play(SoundType.CharacterVOCharSelectStop);

    private void Play(SoundType soundType)
    {
        if (_characterObject.Exists() && _characterObject.GetSoundEvent(soundType) is { IsValid: true } sound)
            Play(sound, _characterObject).Forget();
    }

    /// <summary>Plays a sound after loading the animal's voice, which may not be loaded yet in the menus.</summary>
    private async Task Play(SoundEvent sound, CharacterObject character)
    {
        await character.LoadVoice();
        if (this.Exists())
            sound.Play(SceneObject);
    }
}
