using System.Numerics;
using Engine.Network;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>A bomb that goes off at its time.</summary>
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
