namespace Game.Match.Health;

/// <summary>A bonus on damage that ends by itself.</summary>
/// <param name="DamageBonusPercentage">What is added, as a share of the damage.</param>
/// <param name="FinalTick">The last tick in which it counts.</param>
/// <param name="AmplifyDamageReceived">It is on the damage that its player suffers, not on what he does.</param>
public readonly record struct TemporaryDamageAmplify(
    float DamageBonusPercentage,
    int FinalTick,
    PlayerDamageAmplifyOrigin Origin = PlayerDamageAmplifyOrigin.Default,
    bool AmplifyDamageReceived = false,
    TemporaryDamageAmplifyType Type = TemporaryDamageAmplifyType.Default);
