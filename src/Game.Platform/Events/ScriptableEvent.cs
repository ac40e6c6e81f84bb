namespace Game.Platform.Events;

/// <summary>An event that is an asset: those who share it raise it and hear it without knowing each other.</summary>
public sealed partial class ScriptableEvent : DataAsset
{
    public event Action<ScriptableEventParams>? OnInvoke;

    public void Invoke(ScriptableEventParams args) => OnInvoke?.Invoke(args);
}
