using System.Numerics;
using Engine.Physics;

namespace Game.Match.Weapons;

/// <summary>An attack that lies, flies or burns somewhere; bots ask it where not to go.</summary>
public interface ICollisionCheckerInterface
{
    bool CollideWithPoint(Vector3 point);

    bool CollidingWithCollider(Collider otherCollider);
}
