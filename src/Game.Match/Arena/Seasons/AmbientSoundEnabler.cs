using Game.Platform.Preferences;

namespace Game.Match.Arena;

/// <summary>Plays a sound for as long as its object exists, unless the player has switched sounds off.</summary>
public sealed partial class AmbientSoundEnabler : Behaviour
{
    [Dependency] private partial AudioSystem Audio { get; }

    /// <summary>Event that starts the sound.</summary>
    [Field] private string _sound = "";

    protected override void Start()
    {
        if (PlayerPreferences.SoundFxOn)
            Audio.Post(_sound, SceneObject);
    }

    protected override void OnDisable() => Audio.StopAll(SceneObject);
}
