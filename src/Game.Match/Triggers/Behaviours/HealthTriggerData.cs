using Game.Match.Health;

namespace Game.Match.Triggers;

/// <summary>Something has happened to a player's health; what does not belong to the event is empty.</summary>
/// <param name="HealthController">The player's own.</param>
/// <param name="Origin">What did it.</param>
/// <param name="Attacker">Who did it.</param>
/// <param name="HasTookDamage">Health or shield were lost.</param>
/// <param name="DeltaShield">The lost shield.</param>
/// <param name="DeltaHealth">The lost health.</param>
public readonly record struct HealthTriggerData(
    HealthController HealthController,
    ChangeHealthOrigin Origin = ChangeHealthOrigin.Unknown,
    SceneObject? Attacker = null,
    bool HasTookDamage = false,
    int DeltaShield = 0,
    int DeltaHealth = 0);
