using System.Numerics;
using Engine.Network;

namespace Game.Match.Weapons;

/// <summary>The properties of burning ground after a bomb.</summary>
[Wire]
public readonly partial record struct BombFireAreaProperties(
    float Radius,
    int Damage,
    uint PlayerAttackerId,
    int AreaDurationTicks,
    int DamageDurationTicks,
    int DamageDelayTicks,
    Vector3 Position,
    int StartTick);
