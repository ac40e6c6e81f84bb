namespace Game.Match.Weapons;

/// <summary>Whom an aimed skill may take as its target.</summary>
public sealed partial class TargetFilterOptions : PlayerFilter
{
    [Field] public LayerMask LayerMask { get; private set; }

    /// <summary>Nobody behind cover.</summary>
    [Field] public bool OnlyUnblockedTargets { get; private set; }

    /// <summary>What gives cover.</summary>
    [Field] public LayerMask BlockingLayer { get; private set; }

    [Field] public bool AffectInvisible { get; private set; }

    /// <summary>Of things, only those that can be broken.</summary>
    [Field] public bool OnlyObstaclesWithHealthController { get; private set; }
}
