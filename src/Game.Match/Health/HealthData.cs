using Engine.Network;

namespace Game.Match.Health;

/// <summary>How healthy something is, and what last changed that. What changed it takes no part in comparisons.</summary>
/// <param name="Health">0 for the knocked down and the dead.</param>
/// <param name="Shield">What the active shield still takes.</param>
/// <param name="SkipShieldSound">Clients play no shield sound for this change.</param>
[Wire]
public readonly partial record struct HealthData(
    short Health, short MaxHealth, short Shield, ChangeHealthOrigin Origin, bool WasCriticalHit, bool SkipShieldSound)
{
    public bool Equals(HealthData other) => Health == other.Health && MaxHealth == other.MaxHealth && Shield == other.Shield;

    public override int GetHashCode() => HashCode.Combine(Health, MaxHealth, Shield);
}
