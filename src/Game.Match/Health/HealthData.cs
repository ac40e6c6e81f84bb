using Engine.Network;

namespace Game.Match.Health;

/// <summary>The state of a health and the cause of its last change. Comparisons ignore the cause.</summary>
/// <param name="Health">The points of health; 0 for an owner who is knocked down or dead.</param>
/// <param name="Shield">The damage that the active shield can still absorb.</param>
/// <param name="SkipShieldSound">Whether clients play no shield sound for this change.</param>
[Wire]
public readonly partial record struct HealthData(
    short Health, short MaxHealth, short Shield, ChangeHealthOrigin Origin, bool WasCriticalHit, bool SkipShieldSound)
{
    public bool Equals(HealthData other) => Health == other.Health && MaxHealth == other.MaxHealth && Shield == other.Shield;

    public override int GetHashCode() => HashCode.Combine(Health, MaxHealth, Shield);
}
