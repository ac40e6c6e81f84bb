namespace Game.LiveOps.Modules;

/// <summary>Collects the actions that the live-ops services request.</summary>
public interface IQueueModule
{
    /// <summary>Registers the executor for a type of actions. Only the first one of each type counts.</summary>
    void AddExecutor(ActionType type, IActionExecutor<AActionBase> executor);

    /// <summary>Adds an action, unless it has no executor or is already in the queue.</summary>
    void Enqueue(AActionBase? action);
}

/// <summary>Executes the actions of one type.</summary>
public interface IActionExecutor<out T> : IDisposable where T : AActionBase;
