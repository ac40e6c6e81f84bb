namespace Game.Match.Health;

/// <summary>The damage that an attacker has dealt, as reported to it.</summary>
/// <param name="DamageWithoutLevelDifference">The damage if attacker and victim had the same level.</param>
/// <param name="IsFromMinion">Whether a minion of the receiver dealt the damage.</param>
public readonly record struct AttackerCauseDamageData(
    short FinalDamage,
    short DamageWithoutLevelDifference,
    ChangeHealthOrigin Origin,
    SceneObject ObjectReceivingDamage,
    HealthController HealthControllerReceivingDamage,
    bool IsFromMinion = false);
