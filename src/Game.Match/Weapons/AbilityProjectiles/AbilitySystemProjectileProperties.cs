using System.Numerics;
using Engine.Network;

namespace Game.Match.Weapons;

/// <summary>A projectile that an ability graph sends.</summary>
/// <param name="InitialPosition">The start of the path.</param>
/// <param name="Direction">The direction as a unit vector.</param>
/// <param name="FinalPosition">The end of the path without an obstacle.</param>
/// <param name="Speed">Speed in world units per second.</param>
/// <param name="MaxRange">The length of the path in world units.</param>
/// <param name="PlayerNetId">The network id of the player who sent it.</param>
/// <param name="MainPlayerNetId">The network id of the local player of the client that shows it.</param>
[Wire]
public readonly partial record struct AbilitySystemProjectileProperties(
    Vector3 InitialPosition,
    Vector3 Direction,
    Vector3 FinalPosition,
    float Speed,
    float MaxRange,
    uint PlayerNetId,
    uint MainPlayerNetId);
