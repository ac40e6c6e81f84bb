using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Settings for how the zone of a match closes, and for its damage.</summary>
public sealed partial class RedZoneData : DataAsset
{
    /// <summary>Time from the start until the zone has its final size.</summary>
    [Field] public float TotalDurationSeconds { get; set; } = 330;
    /// <summary>Time from the start until the zone begins to close.</summary>
    [Field] public float Phase1DurationSeconds { get; set; } = 30;
    /// <summary>Time from the start until the last phase of closing begins.</summary>
    [Field] public float Phase2DurationSeconds { get; set; } = 200;
    /// <summary>Damage of each hit at the start.</summary>
    [Field] public int StartDamage { get; set; } = 5;
    /// <summary>Damage of each hit once the zone has closed.</summary>
    [Field] public int EndDamage { get; set; } = 30;
    /// <summary>Distance from the edge at which the damage begins to grow, in world units.</summary>
    [Field] public float DistanceStartDamageIncrease { get; set; } = 10;
    /// <summary>Share by which the damage grows for each further world unit.</summary>
    [Field] public float DamageIncreasePerDistance { get; set; } = 0.2f;
    /// <summary>Seconds between two hits.</summary>
    [Field] public float SecondsToGiveDamage { get; set; } = 0.2f;
    [Field] public int InitialRadius { get; set; } = 396;
    [Field] public int Phase2Radius { get; set; } = 40;
    [Field] public int FinalRadius { get; set; }
    [Field] public float Phase2SpeedInterpolationRate { get; set; } = 2.2f;
    [Field] public float Phase3SpeedInterpolationRate { get; set; } = 2.2f;
    /// <summary>Whether to let the centre move to the places that the ruleset defines.</summary>
    [Field] public bool HasRedZonePoints { get; set; } = true;
    [Field] public InitialCenterType InitialCenter { get; set; }
    /// <summary>First centre of the zone, if it is specified.</summary>
    [Field] public Vector3 InitialCenterPosition { get; set; }
    /// <summary>Whether to move the centre while the zone closes.</summary>
    [Field] public bool ShouldChangePosition { get; set; }
    /// <summary>How far the zone has closed when its centre begins to move, from 0 to 1.</summary>
    [Field] public float PercentToStartChangingPosition { get; set; } = 0.25f;
    /// <summary>Maximum distance to the centre's next place, as a share of the radius.</summary>
    [Field] public float NewPositionRangeRadius { get; set; } = 0.5f;

    public int TotalDurationTicks => ToTicks(TotalDurationSeconds);
    public int Phase1DurationTicks => ToTicks(Phase1DurationSeconds);
    public int Phase2DurationTicks => ToTicks(Phase2DurationSeconds);
    public int TicksToGiveDamage => ToTicks(SecondsToGiveDamage);

    /// <summary>Returns the factor on the damage at a distance from the edge, in world units.</summary>
    public float DamageMultiplierByDistance(float distance) =>
        distance < DistanceStartDamageIncrease + 0.000001f ? 1 : 1 + (distance - DistanceStartDamageIncrease) * DamageIncreasePerDistance;

    private static int ToTicks(float seconds) => (int)MathF.Ceiling(seconds * GameConstants.TicksPerSecond);
}
