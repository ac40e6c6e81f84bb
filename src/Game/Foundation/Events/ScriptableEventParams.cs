namespace Game.Foundation;

/// <summary>What a scriptable event tells its listeners.</summary>
public class ScriptableEventParams;
