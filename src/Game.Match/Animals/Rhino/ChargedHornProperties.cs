using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>The numbers of a rhino's charge.</summary>
public sealed class ChargedHornProperties(NetworkData data)
{
    private const float MillisecondsPerSecond = 1000;

    public int DashDurationInTicks { get; } = GameCore.ToTicks(data.Get<short>(NetworkDataType.Duration));

    /// <summary>The force that every tick adds.</summary>
    public float ActiveMoveSpeed { get; } = data.Get<float>(NetworkDataType.Speed);

    public int DelayBeforeActiveInTicks { get; } = GameCore.ToTicks(data.Get<short>(NetworkDataType.StartDelay));
    public float HitRadius { get; } = data.Get<float>(NetworkDataType.Radius);

    /// <summary>How far ahead of the rhino the horn hits.</summary>
    public float HitOffset { get; } = data.Get<float>(NetworkDataType.HitOffset);

    /// <summary>Degrees by which one step of the player turns the charge.</summary>
    public float RotationSpeed { get; } = data.Get<float>(NetworkDataType.RotationSpeed);

    public int FirstDamage { get; } = data.Get<int>(NetworkDataType.Damage);

    /// <summary>What the gored suffer each second.</summary>
    public int DamageOvertime { get; } = data.Get<int>(NetworkDataType.DamageOvertime);

    public int HitWallDamage { get; } = data.Get<int>(NetworkDataType.HitWallDamage);

    /// <summary>Walls that are met at more degrees are only grazed.</summary>
    public float WallHitAngleThreshold { get; } = data.Get<float>(NetworkDataType.WallHitAngleThreshold);

    public short Knockback { get; } = data.Get<short>(NetworkDataType.Knockback);

    /// <summary>Steps that lead nearly along the charge, or back, do not turn it.</summary>
    public float MaxAngle { get; } = data.Get<float>(NetworkDataType.MaxAngle);

    private float MinCooldownInSeconds { get; } = data.Get<short>(NetworkDataType.MinCooldown) / MillisecondsPerSecond;
    private float ActiveCooldownInSeconds { get; } = data.Get<short>(NetworkDataType.Cooldown) / MillisecondsPerSecond;

    /// <summary>A charge that was broken off costs less.</summary>
    public int GetTicksCooldownBasedOnTimePassed(int ticksPassed) => GameInventoryController.GetTicksByUse(
        MinCooldownInSeconds, ActiveCooldownInSeconds, DashDurationInTicks > 0 ? ticksPassed / (float)DashDurationInTicks : 1);
}
