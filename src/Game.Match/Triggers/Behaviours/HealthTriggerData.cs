using Game.Match.Health;

namespace Game.Match.Triggers;

/// <summary>An event of a player's health. Values that do not belong to the event are empty.</summary>
/// <param name="HealthController">The player's health.</param>
/// <param name="Origin">The cause of the event.</param>
/// <param name="Attacker">The attacker, if any.</param>
/// <param name="HasTookDamage">Whether the player lost health or shield.</param>
/// <param name="DeltaShield">The lost shield.</param>
/// <param name="DeltaHealth">The lost health.</param>
public readonly record struct HealthTriggerData(
    HealthController HealthController,
    ChangeHealthOrigin Origin = ChangeHealthOrigin.Unknown,
    SceneObject? Attacker = null,
    bool HasTookDamage = false,
    int DeltaShield = 0,
    int DeltaHealth = 0);
