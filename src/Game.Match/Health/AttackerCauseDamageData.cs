namespace Game.Match.Health;

/// <summary>What an attacker hears of the damage that it did.</summary>
/// <param name="DamageWithoutLevelDifference">The same as if both were of one level.</param>
/// <param name="IsFromMinion">A minion of the hearer did it.</param>
public readonly record struct AttackerCauseDamageData(
    short FinalDamage,
    short DamageWithoutLevelDifference,
    ChangeHealthOrigin Origin,
    SceneObject ObjectReceivingDamage,
    HealthController HealthControllerReceivingDamage,
    bool IsFromMinion = false);
