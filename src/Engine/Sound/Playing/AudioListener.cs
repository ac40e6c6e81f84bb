namespace Engine;

/// <summary>The position from which the player hears; the listener that was enabled last counts.</summary>
public sealed partial class AudioListener : Behaviour
{
    [Dependency] private partial AudioSystem Audio { get; }

    protected override void OnEnable() => Audio.AddListener(this);
    protected override void OnDisable() => Audio.RemoveListener(this);
}
