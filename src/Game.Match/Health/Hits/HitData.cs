using System.Numerics;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Health;

/// <summary>One blow of an attack on one object.</summary>
/// <param name="AttackerId">The network id of the attacker.</param>
/// <param name="HitId">The attack that it belongs to; whoever is hit counts it once. -1 is not counted.</param>
/// <param name="Damage">Before anything makes it stronger or weaker.</param>
/// <param name="KnockBackForce">How hard the hit pushes.</param>
/// <param name="Direction">Where the hit pushes.</param>
/// <param name="HitPoint">Where it landed.</param>
/// <param name="TravelledDistancePercentage">The share of its range that a projectile had flown.</param>
/// <param name="SkillCategory">What it was done with.</param>
/// <param name="SkillSubCategory">What exactly it was done with.</param>
/// <param name="IsCritical">A critical roll has doubled the damage.</param>
/// <param name="StatusShootArray">The statuses that it brings.</param>
public readonly record struct HitData(
    uint AttackerId,
    int HitId,
    int Damage,
    float KnockBackForce,
    Vector3 Direction,
    Vector3 HitPoint,
    float TravelledDistancePercentage,
    SkillCategory SkillCategory,
    SkillSubCategory SkillSubCategory,
    bool IsCritical,
    StatusShootData[]? StatusShootArray);
