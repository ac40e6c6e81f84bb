using System.Numerics;
using Engine.Network;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>The properties of a boomerang in flight.</summary>
[Wire]
public readonly partial record struct BoomerangProperties(
    uint PlayerNetId,
    uint TargetNetId,
    int AttackId,
    short Damage,
    float BoomerangRadius,
    float Speed,
    bool HasTarget,
    float CurveScale,
    byte Knockback,
    float FollowRange,
    byte SkillRarityByte,
    Vector2 TargetPosition,
    bool IsCritical,
    [property: Wire(WireForm.CountOnly)] StatusShootData[]? StatusShootArray,
    [property: Wire(WireForm.None)] VisualEffectWeapon[]? VisualEffectWeapons = null);
