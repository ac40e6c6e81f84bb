using System.Numerics;
using Engine.Network;

namespace Game.Match.Weapons;

/// <summary>A projectile that an ability graph sends.</summary>
/// <param name="InitialPosition">From where.</param>
/// <param name="Direction">Where to, of length 1.</param>
/// <param name="FinalPosition">Where it ends if nothing is in the way.</param>
/// <param name="Speed">Units per second.</param>
/// <param name="MaxRange">How far it flies.</param>
/// <param name="PlayerNetId">Who has sent it.</param>
/// <param name="MainPlayerNetId">Who sees it: the player of the program that shows it.</param>
[Wire]
public readonly partial record struct AbilitySystemProjectileProperties(
    Vector3 InitialPosition,
    Vector3 Direction,
    Vector3 FinalPosition,
    float Speed,
    float MaxRange,
    uint PlayerNetId,
    uint MainPlayerNetId);
