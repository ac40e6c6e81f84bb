namespace Game.LiveOps.Modules;

/// <summary>Takes the actions that the live-ops services want to happen.</summary>
public interface IQueueModule
{
    /// <summary>Says who carries out actions of a type; the first who does so stays.</summary>
    void AddExecutor(ActionType type, IActionExecutor<AActionBase> executor);

    /// <summary>Accepts an action that somebody can carry out, unless the same one waits already.</summary>
    void Enqueue(AActionBase? action);
}

/// <summary>Carries out the actions of one type.</summary>
public interface IActionExecutor<out T> : IDisposable where T : AActionBase;
