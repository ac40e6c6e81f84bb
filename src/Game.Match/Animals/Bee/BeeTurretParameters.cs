using Engine.Physics;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Settings of the bee's turret, its shots and its honey.</summary>
public sealed partial class BeeTurretParameters : DataAsset
{
    /// <summary>Lifetime of the turret in seconds.</summary>
    [Field] public float TurretLifeTime { get; private set; } = 16;

    /// <summary>Distance within which the turret sees, shoots and notices its bee, in world units.</summary>
    [Field] public float TurretRange { get; private set; } = 8;

    /// <summary>Milliseconds between two shots.</summary>
    [Field] public int TurretFireRate { get; private set; } = 900;

    [Field] public int ProjectileDamage { get; private set; } = 130;
    [Field] public float ProjectileSpeed { get; private set; } = 17;
    [Field] public float ProjectileRadius { get; private set; } = 0.45f;

    /// <summary>Seconds between two honey bombs. The turret fires them only while its bee is near.</summary>
    [Field] public float HoneyBombInterval { get; private set; } = 4.5f;

    /// <summary>Flight time of a honey bomb in seconds.</summary>
    [Field] public float HoneyBombTravelTime { get; private set; } = 0.8f;

    [Field] public int HoneyBombDamage { get; private set; } = 180;
    [Field] public float HoneyPuddleRadius { get; private set; } = 2.2f;
    [Field] public float HoneyPuddleDurationInSec { get; private set; } = 3.5f;

    /// <summary>Status that slows players in the honey, and for a moment afterwards.</summary>
    [Field] public StatusBehaviour HoneyPuddleSlowStatusBehaviour { get; private set; } = null!;

    [Field] public int HoneyPuddleSlowTier { get; private set; } = -10;
    [Field] public int SlowDurationInMilliseconds { get; private set; } = 700;

    /// <summary>With the instinct, the bee and its turret heal each other at this interval, by the amount below.</summary>
    [Field] public float HealRateInSec { get; private set; } = 1;

    [Field] public int BeeHealAmount { get; private set; } = 60;
    [Field] public int TurretHealAmount { get; private set; } = 60;

    public int HoneyBombTravelTicks => GameCore.ToTicksFromSeconds(HoneyBombTravelTime);
}
