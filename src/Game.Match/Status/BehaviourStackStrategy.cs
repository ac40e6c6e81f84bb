namespace Game.Match.Status;

/// <summary>The ways to handle a status that the player already has.</summary>
public enum BehaviourStackStrategy
{
    /// <summary>The new application replaces the old one.</summary>
    Overwrite,

    /// <summary>The old application stays, and the new one is ignored.</summary>
    KeepCurrent,

    /// <summary>Both applications are active.</summary>
    AlwaysStack,

    /// <summary>Each source has one application, which its next one replaces.</summary>
    OverwriteSameSource,

    /// <summary>Both applications last, but only the strongest is active.</summary>
    ParallelMax,
}
