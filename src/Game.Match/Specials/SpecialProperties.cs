using System.Numerics;
using Engine.Network;

namespace Game.Match.Specials;

/// <summary>A special skill that starts, runs or stops.</summary>
[Wire]
public readonly partial record struct SpecialProperties(
    string? Name,
    int Damage,
    float Duration,
    bool IsLocalPlayer,
    float Radius,
    float Angle,
    float Range,
    uint PlayerNetId,
    Vector3 Position,
    bool IsPrimal,
    float TravelTime,
    bool IsPlayerDead,
    float Height,
    int TargetNetId,
    float Speed,
    int Level,
    [property: Wire(WireForm.None)] float DirAngle = 0);
