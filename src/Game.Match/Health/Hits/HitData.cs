using System.Numerics;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Health;

/// <summary>One hit of an attack on one object.</summary>
/// <param name="AttackerId">The network id of the attacker.</param>
/// <param name="HitId">The id of the attack, by which victims count its hits; -1 for hits that are not counted.</param>
/// <param name="Damage">The damage before any modifier.</param>
/// <param name="KnockBackForce">The strength of the push.</param>
/// <param name="Direction">The direction of the push.</param>
/// <param name="HitPoint">The point of impact.</param>
/// <param name="TravelledDistancePercentage">The share of its range that a projectile has flown, from 0 to 1.</param>
/// <param name="SkillCategory">The category of the weapon or skill.</param>
/// <param name="SkillSubCategory">The subcategory of the weapon or skill.</param>
/// <param name="IsCritical">Whether a critical hit has doubled the damage.</param>
/// <param name="StatusShootArray">The statuses that the hit gives its victim.</param>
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
