namespace Engine;

/// <summary>The ears of the player; the one that was enabled last hears.</summary>
public sealed partial class AudioListener : Behaviour
{
    protected override void OnEnable() => AudioSystem.Current.AddListener(this);
    protected override void OnDisable() => AudioSystem.Current.RemoveListener(this);
}
