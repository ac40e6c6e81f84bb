namespace Game.Platform.Events;

/// <summary>An event as an asset. Objects that share it can raise it and listen to it without knowing each other.</summary>
public sealed partial class ScriptableEvent : DataAsset
{
    public event Action<ScriptableEventParams>? OnInvoke;

    public void Invoke(ScriptableEventParams args) => OnInvoke?.Invoke(args);
}
