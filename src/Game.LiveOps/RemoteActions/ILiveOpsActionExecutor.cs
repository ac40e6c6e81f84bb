namespace Game.LiveOps.RemoteActions;

/// <summary>Does what rules ask of the game.</summary>
public interface ILiveOpsActionExecutor
{
    /// <param name="payload">Mostly JSON, with the values that the rule has asked for.</param>
    void ExecuteLiveOpsAction(string actionType, string payload, int actionId);
}
