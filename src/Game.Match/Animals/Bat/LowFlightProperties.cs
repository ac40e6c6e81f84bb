using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>The numbers of a low flight.</summary>
public sealed class LowFlightProperties(NetworkData data)
{
    private const float MillisecondsPerSecond = 1000;

    /// <summary>Units per second that the flight adds.</summary>
    public float BonusSpeed { get; } = data.Get<float>(NetworkDataType.Speed);

    public int AttackDamage { get; } = data.Get<short>(NetworkDataType.Damage);

    /// <summary>The share of what it bites off that heals the bat.</summary>
    public float LifeStealDamagePercent { get; } = data.Get<byte>(NetworkDataType.Heal) * 0.01f;

    public int DurationInTicks { get; } = GameCore.ToTicks(data.Get<short>(NetworkDataType.Duration));

    private float MinCooldownSeconds { get; } = data.Get<short>(NetworkDataType.MinCooldown) / MillisecondsPerSecond;
    private float CooldownSeconds { get; } = data.Get<short>(NetworkDataType.Cooldown) / MillisecondsPerSecond;

    /// <summary>A short flight costs less.</summary>
    public int GetTicksCooldownBasedOnTimePassed(int ticksPassed) => GameInventoryController.GetTicksByUse(
        MinCooldownSeconds, CooldownSeconds, DurationInTicks > 0 ? ticksPassed / (float)DurationInTicks : 1);
}
