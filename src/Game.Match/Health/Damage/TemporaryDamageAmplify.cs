namespace Game.Match.Health;

/// <summary>A damage bonus that expires by itself.</summary>
/// <param name="DamageBonusPercentage">The additional damage, as a share of the original damage.</param>
/// <param name="FinalTick">The last tick in which the bonus counts.</param>
/// <param name="AmplifyDamageReceived">Whether the bonus raises the damage that the player takes, not the damage that the player deals.</param>
public readonly record struct TemporaryDamageAmplify(
    float DamageBonusPercentage,
    int FinalTick,
    PlayerDamageAmplifyOrigin Origin = PlayerDamageAmplifyOrigin.Default,
    bool AmplifyDamageReceived = false,
    TemporaryDamageAmplifyType Type = TemporaryDamageAmplifyType.Default);
