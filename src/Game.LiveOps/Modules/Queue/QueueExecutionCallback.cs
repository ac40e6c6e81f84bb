namespace Game.LiveOps.Modules;

/// <summary>Somebody who has a say in when actions may happen.</summary>
/// <param name="Source">Who that is.</param>
/// <param name="Callback">Whether actions of a type may happen now.</param>
public sealed record QueueExecutionCallback(string Source, Func<ActionType, bool> Callback);
