namespace Game.LiveOps.Modules;

/// <summary>A condition for the execution of actions.</summary>
/// <param name="Source">The name of the module that sets the condition.</param>
/// <param name="Callback">Returns true if actions of this type may be executed now.</param>
public sealed record QueueExecutionCallback(string Source, Func<ActionType, bool> Callback);
