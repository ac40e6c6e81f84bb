namespace Game.Platform.Events;

/// <summary>The arguments of a scriptable event.</summary>
public class ScriptableEventParams;
