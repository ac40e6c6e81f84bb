using System.Numerics;
using Engine.Network;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>The properties of a throw into a circle that has shrunk while its player aimed.</summary>
/// <param name="Radius">The radius of the circle at the throw.</param>
/// <param name="MinRadius">The radius of the smallest circle, and of the place that the spear strikes.</param>
[Wire]
public readonly partial record struct FocusThrowProperties(
    uint PlayerNetId,
    int AttackId,
    int SpawnTick,
    Vector3 Origin,
    Vector3 Direction,
    Vector3 Center,
    float Range,
    float Radius,
    float MinRadius,
    int Damage,
    float Knockback,
    int DamageDelayTicks,
    SkillRarity Rarity,
    bool IsCritical,
    [property: Wire(WireForm.CountOnly)] StatusShootData[]? StatusShootArray,
    VisualEffectWeapon[]? VisualEffectWeapons);
