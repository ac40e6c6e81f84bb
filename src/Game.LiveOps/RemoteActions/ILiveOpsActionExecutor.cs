namespace Game.LiveOps.RemoteActions;

/// <summary>Executes the actions of live-ops rules in the game.</summary>
public interface ILiveOpsActionExecutor
{
    /// <param name="payload">The data of the action, usually JSON, with all placeholders replaced.</param>
    void ExecuteLiveOpsAction(string actionType, string payload, int actionId);
}
