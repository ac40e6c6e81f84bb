namespace Game.Account.Missions;

/// <summary>Whether a reward can be claimed.</summary>
public enum CollectState
{
    CanCollect,
    CantCollect,
    AlreadyCollected,
}
