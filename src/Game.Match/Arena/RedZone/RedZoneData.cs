using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>How the zone of a match closes, and what it does to those outside.</summary>
public sealed partial class RedZoneData : DataAsset
{
    /// <summary>From the start until the zone is as small as it gets.</summary>
    [Field] public float TotalDurationSeconds { get; set; } = 330;
    /// <summary>From the start until the zone begins to close.</summary>
    [Field] public float Phase1DurationSeconds { get; set; } = 30;
    /// <summary>From the start until the zone closes for the last time.</summary>
    [Field] public float Phase2DurationSeconds { get; set; } = 200;
    /// <summary>The damage of one hit at the start.</summary>
    [Field] public int StartDamage { get; set; } = 5;
    /// <summary>The damage of one hit once the zone is closed.</summary>
    [Field] public int EndDamage { get; set; } = 30;
    /// <summary>How far outside the damage begins to grow.</summary>
    [Field] public float DistanceStartDamageIncrease { get; set; } = 10;
    /// <summary>By which part of itself the damage grows for each unit beyond that.</summary>
    [Field] public float DamageIncreasePerDistance { get; set; } = 0.2f;
    /// <summary>The time between two hits.</summary>
    [Field] public float SecondsToGiveDamage { get; set; } = 0.2f;
    [Field] public int InitialRadius { get; set; } = 396;
    [Field] public int Phase2Radius { get; set; } = 40;
    [Field] public int FinalRadius { get; set; }
    [Field] public float Phase2SpeedInterpolationRate { get; set; } = 2.2f;
    [Field] public float Phase3SpeedInterpolationRate { get; set; } = 2.2f;
    /// <summary>The zone closes on one of the places that the ruleset names.</summary>
    [Field] public bool HasRedZonePoints { get; set; } = true;
    [Field] public InitialCenterType InitialCenter { get; set; }
    /// <summary>Where the zone starts, if it is specified.</summary>
    [Field] public Vector3 InitialCenterPosition { get; set; }
    /// <summary>The centre wanders while the zone closes.</summary>
    [Field] public bool ShouldChangePosition { get; set; }
    /// <summary>How far closed the zone is when its centre begins to wander.</summary>
    [Field] public float PercentToStartChangingPosition { get; set; } = 0.25f;
    /// <summary>How far the centre goes at once, as part of the radius.</summary>
    [Field] public float NewPositionRangeRadius { get; set; } = 0.5f;

    public int TotalDurationTicks => ToTicks(TotalDurationSeconds);
    public int Phase1DurationTicks => ToTicks(Phase1DurationSeconds);
    public int Phase2DurationTicks => ToTicks(Phase2DurationSeconds);
    public int TicksToGiveDamage => ToTicks(SecondsToGiveDamage);

    /// <summary>How much harder a hit is so far outside of the edge.</summary>
    public float DamageMultiplierByDistance(float distance) =>
        distance < DistanceStartDamageIncrease + 0.000001f ? 1 : 1 + (distance - DistanceStartDamageIncrease) * DamageIncreasePerDistance;

    private static int ToTicks(float seconds) => (int)MathF.Ceiling(seconds * GameConstants.TicksPerSecond);
}
