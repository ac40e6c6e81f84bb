using System.Numerics;
using Engine.Network;

namespace Game.Match.Weapons;

/// <summary>A projectile that an ability graph sends.</summary>
[Wire]
public readonly partial record struct AbilitySystemProjectileProperties(
    Vector3 InitialPosition,
    Vector3 Direction,
    Vector3 FinalPosition,
    float Speed,
    float MaxRange,
    uint PlayerNetId,
    uint MainPlayerNetId);
