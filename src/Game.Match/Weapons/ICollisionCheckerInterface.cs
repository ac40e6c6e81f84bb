using System.Numerics;
using Engine.Physics;

namespace Game.Match.Weapons;

/// <summary>An attack that covers an area. Bots ask it for places to avoid.</summary>
public interface ICollisionCheckerInterface
{
    bool CollideWithPoint(Vector3 point);

    bool CollidingWithCollider(Collider otherCollider);
}
