namespace Game.Match.Rulesets;

/// <summary>One aspect of a kind of match, for instance how a team wins.</summary>
public abstract partial class Rules : DataAsset
{
    /// <summary>Starts over for a new match.</summary>
    public abstract void Initialize();

    /// <summary>Lets go of the match; may run more than once.</summary>
    public abstract void Cleanup();

    /// <summary>On clients, takes over the state that the server sent.</summary>
    public virtual void SyncData(byte[] data)
    {
    }

    /// <summary>On the server, the state for a client that joins; none for rules without state.</summary>
    public virtual byte[]? GetDataSync() => null;
}
