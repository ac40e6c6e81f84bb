using System.Numerics;
using Engine.Network;

namespace Game.Match.Visibility;

/// <summary>One object that infrared vision shows.</summary>
[Wire]
public readonly partial record struct InfraredNetworkData(
    uint NetId,
    bool IsPlayer,
    bool IsGuard,
    float HealthPercentage,
    InfraredProfile Profile,
    Vector3 LastPosition);
