using System.Numerics;
using Engine.Network;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>The properties of a rolling bomb.</summary>
[Wire]
public readonly partial record struct BombProjectileProperties(
    uint PlayerNetId,
    int AttackId,
    int SpawnTick,
    short Damage,
    float ProjectileRadius,
    float Speed,
    float MaxDistance,
    float Knockback,
    float BombRadius,
    Vector2 Dir,
    Vector2 Origin,
    SkillRarity Rarity,
    bool EarlyRenderer,
    bool IsCritical,
    [property: Wire(WireForm.CountOnly)] StatusShootData[]? StatusShootArray,
    VisualEffectWeapon[]? VisualEffectWeapons);
