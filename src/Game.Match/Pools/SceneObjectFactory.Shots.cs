/*
 * Creates the client's pools for projectiles, time bombs and dropped skills, with sizes taken from
 * the pool config; dropped skills are left to LoadDroppables.
 */
using Game.Match.Weapons;

namespace Game.Match.Pools;

public sealed partial class SceneObjectFactory
{
    /// <summary>On a client, makes what matches of a kind show often and briefly.</summary>
    public void LoadRenderObjectPool(GamePoolConfig poolConfig)
    {
        CreatePool<ProjectileRenderer>("BowProjectile", poolConfig.ArrowProjectileRendererCapacity);
        CreatePool<ProjectileRenderer>("GunProjectile", poolConfig.ShotgunProjectileRendererCapacity);
        CreatePool<ProjectileRenderer>("SpearProjectile", poolConfig.SpearProjectileRendererCapacity);
        CreatePool<ProjectileRenderer>("BombProjectile", poolConfig.BombProjectileRendererCapacity);
        CreatePool<ThrownRenderer>("TimeBombRenderer", poolConfig.TimeBombRendererCapacity);
        // Has to come before LoadDroppables, which adds its pools to this dictionary and would
        // fail on null.
        _droppableRendererPool = [];
        LoadDroppables(poolConfig);
    }
}
