namespace Engine;

/// <summary>The ears of the player; the one that was enabled last hears.</summary>
public sealed partial class AudioListener : Behaviour
{
    [Dependency] private partial AudioSystem Audio { get; }

    protected override void OnEnable() => Audio.AddListener(this);
    protected override void OnDisable() => Audio.RemoveListener(this);
}
