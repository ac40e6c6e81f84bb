using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Values of the bat's low flight.</summary>
public sealed class LowFlightProperties(NetworkData data)
{
    private const float MillisecondsPerSecond = 1000;

    /// <summary>Additional speed during the flight, in world units per second.</summary>
    public float BonusSpeed { get; } = data.Get<float>(NetworkDataType.Speed);

    public int AttackDamage { get; } = data.Get<short>(NetworkDataType.Damage);

    /// <summary>Share of the bite's damage that heals the bat.</summary>
    public float LifeStealDamagePercent { get; } = data.Get<byte>(NetworkDataType.Heal) * 0.01f;

    public int DurationInTicks { get; } = GameCore.ToTicks(data.Get<short>(NetworkDataType.Duration));

    private float MinCooldownSeconds { get; } = data.Get<short>(NetworkDataType.MinCooldown) / MillisecondsPerSecond;
    private float CooldownSeconds { get; } = data.Get<short>(NetworkDataType.Cooldown) / MillisecondsPerSecond;

    /// <summary>Returns the cooldown in ticks. A shorter flight has a shorter cooldown.</summary>
    public int GetTicksCooldownBasedOnTimePassed(int ticksPassed) => GameInventoryController.GetTicksByUse(
        MinCooldownSeconds, CooldownSeconds, DurationInTicks > 0 ? ticksPassed / (float)DurationInTicks : 1);
}
