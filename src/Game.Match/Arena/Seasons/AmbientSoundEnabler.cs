using Game.Platform.Preferences;

namespace Game.Match.Arena;

/// <summary>Lets a thing of the arena be heard for as long as it is there, unless the player has switched sounds off.</summary>
public sealed partial class AmbientSoundEnabler : Behaviour
{
    [Dependency] private partial AudioSystem Audio { get; }

    /// <summary>The event that begins the sound.</summary>
    [Field] private string _sound = "";

    protected override void Start()
    {
        if (PlayerPreferences.SoundFxOn)
            Audio.Post(_sound, SceneObject);
    }

    protected override void OnDisable() => Audio.StopAll(SceneObject);
}
