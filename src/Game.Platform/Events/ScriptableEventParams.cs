namespace Game.Platform.Events;

/// <summary>What a scriptable event tells its listeners.</summary>
public class ScriptableEventParams;
