/*
 * Pushes each enemy that FindEnemies yields away from the owner, then calls Show once, even if
 * there was none.
 */
using Game.Match.Movement;
using Game.Platform.Geometry;

namespace Game.Match.Instincts;

/// <summary>Pushes enemies away from its owner.</summary>
public abstract partial class KnockbackPrimalInstinct : PulsePrimalInstinct
{
    [Field] private float _knockback = 50;

    protected void Push()
    {
        foreach (var player in FindEnemies())
        {
            // Enemy minus owner points outward; the reverse would pull enemies in.
            var way = (player.Transform.Position - Transform.Position).ToDirection();
            player.GetComponent<MovementController>()!.AddSyncForce(way * _knockback, Tick, MovementForceType.KnockBack);
        }

        Show();
    }
}
