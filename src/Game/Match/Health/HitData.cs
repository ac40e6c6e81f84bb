using System.Numerics;
using Game.Match.Characters;

namespace Game.Match.Health;

/// <summary>One blow of an attack on one object.</summary>
/// <param name="AttackerId">The network id of who hits.</param>
/// <param name="HitId">The attack that it belongs to; -1 for one that is not counted.</param>
/// <param name="Damage">Before anything makes it harder.</param>
/// <param name="KnockBackForce">How hard it pushes.</param>
/// <param name="Direction">Where it pushes.</param>
/// <param name="HitPoint">Where it landed.</param>
/// <param name="TravelledDistancePercentage">The share of its range that a projectile had flown.</param>
/// <param name="IsCritical">Luck has doubled the damage.</param>
/// <param name="StatusShootArray">What it brings besides; may be absent.</param>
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
