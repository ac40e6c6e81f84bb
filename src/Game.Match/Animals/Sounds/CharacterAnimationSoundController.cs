using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays what the animations of an animal ask to be heard.</summary>
public sealed partial class CharacterAnimationSoundController : GameBehaviour
{
    private const float FirstSoundSeconds = 0.2f;

    private CharacterObject? _characterObject;
    private int _isMuted;

    [Dependency] private static partial AudioSystem Audio { get; }

    /// <summary>Sounds of poses in menus may play.</summary>
    public bool IsLobbyEnabled { get; set; }

    public void Setup(CharacterObject character, bool isMuted)
    {
        _characterObject = character;
        SetMuted(isMuted);
    }

    /// <summary>Whoever mutes the animal lets it sound again, too; others may mute it meanwhile.</summary>
    public void SetMuted(bool status) => _isMuted = status ? _isMuted + 1 : Math.Max(_isMuted - 1, 0);

    /// <summary>Keeps silent for the greeting that is about to begin.</summary>
    public void DisableFirstSound()
    {
        SetMuted(true);
        StartRoutine(Reenable());

        IEnumerable<Wait> Reenable()
        {
            yield return Wait.Seconds(FirstSoundSeconds);
            SetMuted(false);
        }
    }

    public void ExecuteSoundEvent(SoundType soundType)
    {
        if (_isMuted == 0)
            Play(soundType);
    }

    /// <summary>Lets the animal sound softer than it usually does, from 0 to 1.</summary>
    public void SetVolume(float factor) => Audio.SetVolume(factor, SceneObject);

    public void ForceStopIdleSound() => Play(SoundType.CharacterVOLobbyStopIdle);

    public void ForceStopLobbyReactionSound() => Play(SoundType.CharacterVOCharSelectStop);

    private void Play(SoundType soundType)
    {
        if (_characterObject.Exists() && _characterObject.GetSoundEvent(soundType) is { IsValid: true } sound)
            Play(sound, _characterObject).Forget();
    }

    /// <summary>In the menus, an animal may not have been heard before.</summary>
    private async Task Play(SoundEvent sound, CharacterObject character)
    {
        await character.LoadVoice();
        if (this.Exists())
            sound.Play(SceneObject);
    }
}
