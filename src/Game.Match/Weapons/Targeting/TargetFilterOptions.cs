namespace Game.Match.Weapons;

/// <summary>Selects the objects that an aimed skill may choose as its target.</summary>
public sealed partial class TargetFilterOptions : PlayerFilter
{
    [Field] public LayerMask LayerMask { get; private set; }

    /// <summary>Whether targets behind cover are excluded.</summary>
    [Field] public bool OnlyUnblockedTargets { get; private set; }

    /// <summary>The layers of obstacles that give cover.</summary>
    [Field] public LayerMask BlockingLayer { get; private set; }

    [Field] public bool AffectInvisible { get; private set; }

    /// <summary>Whether objects other than players must have health.</summary>
    [Field] public bool OnlyObstaclesWithHealthController { get; private set; }
}
