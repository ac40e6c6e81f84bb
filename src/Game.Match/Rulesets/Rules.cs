namespace Game.Match.Rulesets;

/// <summary>One aspect of a kind of match, for instance how a team wins.</summary>
public abstract partial class Rules : DataAsset
{
    /// <summary>Resets the rules for a new match.</summary>
    public abstract void Initialize();

    /// <summary>Releases all references to the match. May be called several times.</summary>
    public abstract void Cleanup();

    /// <summary>On clients, applies the state that the server has sent.</summary>
    public virtual void SyncData(byte[] data)
    {
    }

    /// <summary>On the server, the state for a client that joins; null for rules without state.</summary>
    public virtual byte[]? GetDataSync() => null;
}
