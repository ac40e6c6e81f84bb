using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Values of the rhino's charge.</summary>
public sealed class ChargedHornProperties(NetworkData data)
{
    private const float MillisecondsPerSecond = 1000;

    public int DashDurationInTicks { get; } = GameCore.ToTicks(data.Get<short>(NetworkDataType.Duration));

    /// <summary>Force that is added in every tick.</summary>
    public float ActiveMoveSpeed { get; } = data.Get<float>(NetworkDataType.Speed);

    public int DelayBeforeActiveInTicks { get; } = GameCore.ToTicks(data.Get<short>(NetworkDataType.StartDelay));
    public float HitRadius { get; } = data.Get<float>(NetworkDataType.Radius);

    /// <summary>Distance from the rhino to the centre of the area that its horn hits.</summary>
    public float HitOffset { get; } = data.Get<float>(NetworkDataType.HitOffset);

    /// <summary>Degrees by which one input turns the charge.</summary>
    public float RotationSpeed { get; } = data.Get<float>(NetworkDataType.RotationSpeed);

    public int FirstDamage { get; } = data.Get<int>(NetworkDataType.Damage);

    /// <summary>Damage that carried players take each second.</summary>
    public int DamageOvertime { get; } = data.Get<int>(NetworkDataType.DamageOvertime);

    public int HitWallDamage { get; } = data.Get<int>(NetworkDataType.HitWallDamage);

    /// <summary>The charge ends only at walls that it meets at a smaller angle than this. Degrees; 0 is head-on.</summary>
    public float WallHitAngleThreshold { get; } = data.Get<float>(NetworkDataType.WallHitAngleThreshold);

    public short Knockback { get; } = data.Get<short>(NetworkDataType.Knockback);

    /// <summary>Inputs that differ from the charge's direction, or from its opposite, by fewer degrees than this do not turn it.</summary>
    public float MaxAngle { get; } = data.Get<float>(NetworkDataType.MaxAngle);

    private float MinCooldownInSeconds { get; } = data.Get<short>(NetworkDataType.MinCooldown) / MillisecondsPerSecond;
    private float ActiveCooldownInSeconds { get; } = data.Get<short>(NetworkDataType.Cooldown) / MillisecondsPerSecond;

    /// <summary>Returns the cooldown of the special, which is shorter if the charge ended early.</summary>
    public int GetTicksCooldownBasedOnTimePassed(int ticksPassed) => GameInventoryController.GetTicksByUse(
        MinCooldownInSeconds, ActiveCooldownInSeconds, DashDurationInTicks > 0 ? ticksPassed / (float)DashDurationInTicks : 1);
}
