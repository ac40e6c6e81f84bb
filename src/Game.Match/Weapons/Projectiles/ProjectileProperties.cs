using System.Numerics;
using Engine.Network;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>The properties of a projectile in flight.</summary>
[Wire]
public readonly partial record struct ProjectileProperties(
    uint PlayerNetId,
    int AttackId,
    int SpawnTick,
    short Damage,
    float ProjectileRadius,
    float Speed,
    float MaxDistance,
    float Knockback,
    Vector2 Dir,
    Vector2 Origin,
    SkillCategory Category,
    SkillSubCategory SubCategory,
    bool IsCritical,
    [property: Wire(WireForm.CountOnly)] StatusShootData[]? StatusShootArray,
    VisualEffectWeapon[]? VisualEffectWeapons,
    SkillRarity Rarity,
    int AbilityGraphId);
