using Game.Platform.Preferences;

namespace Game.Platform.Sound;

/// <summary>An ambient sound that is silent if the player has switched off sounds.</summary>
public sealed partial class ClientAudioAmbient : AudioAmbient
{
    protected override void Awake()
    {
        if (!PlayerPreferences.SoundFxOn)
            Triggers.Clear();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Stop();
    }
}
