namespace Game.Match.Status;

/// <summary>What happens when a player gets a status that he already has.</summary>
public enum BehaviourStackStrategy
{
    /// <summary>The new one takes the place of the old one.</summary>
    Overwrite,

    /// <summary>The old one stays.</summary>
    KeepCurrent,

    /// <summary>Both act.</summary>
    AlwaysStack,

    /// <summary>Each source has one, which its next one replaces.</summary>
    OverwriteSameSource,

    /// <summary>Both last, and only the strongest acts.</summary>
    ParallelMax,
}
