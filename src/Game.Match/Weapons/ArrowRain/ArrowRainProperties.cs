using System.Numerics;
using Engine.Network;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>The properties of a rain of arrows.</summary>
[Wire]
public readonly partial record struct ArrowRainProperties(
    uint PlayerNetId,
    int AttackId,
    int SpawnTick,
    Vector3 Origin,
    Vector3 Direction,
    float Range,
    float Radius,
    int Damage,
    float Knockback,
    short DurationInTicks,
    short LandingDelayInTicks,
    short DamageIntervalInTicks,
    SkillRarity Rarity,
    SkillCategory Category,
    bool IsCritical,
    [property: Wire(WireForm.CountOnly)] StatusShootData[]? StatusShootArray,
    VisualEffectWeapon[]? VisualEffectOnWeapons);
