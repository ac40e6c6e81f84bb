using System.Numerics;
using Engine.Network;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>The properties of a bomb that explodes at a certain tick.</summary>
[Wire]
public readonly partial record struct TimeBombProperties(
    uint PlayerNetId,
    int SpawnTick,
    int ExplosionTick,
    float Radius,
    short Damage,
    Vector2 Origin,
    Vector2 Target,
    byte Rarity,
    int AttackId,
    bool IsCluster,
    bool IsCritical,
    [property: Wire(WireForm.CountOnly)] StatusShootData[]? StatusShootArray,
    VisualEffectWeapon[]? VisualEffectWeapons);
