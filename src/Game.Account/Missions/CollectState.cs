namespace Game.Account.Missions;

/// <summary>Whether there is something to fetch.</summary>
public enum CollectState
{
    CanCollect,
    CantCollect,
    AlreadyCollected,
}
