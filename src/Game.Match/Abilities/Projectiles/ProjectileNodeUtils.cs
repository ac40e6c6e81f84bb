using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;
using Game.Platform.Pools;

namespace Game.Match.Abilities;

/// <summary>Shared functions for the projectiles of abilities.</summary>
internal static partial class ProjectileNodeUtils
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Decides whether a projectile hits a collider: not twice, no ally, and no player who dodges.</summary>
    public static bool ShouldHit(IAbilityInstance abilityInstance, Collider collider, HashSet<int> alreadyHit)
    {
        if (alreadyHit.Contains(collider.InstanceId))
            return false;

        if (collider.GetComponent<PlayerController>() is not { } player)
            return true;

        if (AbilitySystemUtils.IsAlly(abilityInstance.AbilitySystemObject, player))
            return false;

        foreach (var dodging in collider.SceneObject.Each<IDodgeable>())
        {
            if (!dodging.CanDodge())
                continue;

            foreach (var observer in collider.SceneObject.Each<IDodge>())
                observer.OnDodge();

            return false;
        }

        return true;
    }

    /// <summary>On clients, gives a projectile the look of a template.</summary>
    public static void Show(SceneObject projectile, SceneObject template)
    {
        if (!GameCore.IsClient)
            return;

        var factory = Core.SceneObjectFactory;
        if (!factory.TryGetPool<string, SceneObjectPool>(template.Name, out _))
            factory.CreatePool(template.Name, template, capacity: 1);

        factory.Instantiate(template.Name, projectile.Transform);
    }

    /// <summary>Destroys a projectile and returns its model to the object pool.</summary>
    public static void Destroy(PooledSceneObjectInfo projectile)
    {
        if (!projectile.Instance.Exists())
            return;

        var looks = projectile.Instance.Transform;
        while (looks.ChildCount > 0)
        {
            var shown = looks.GetChild(0);
            shown.SetParent(null);
            Core.SceneObjectFactory.Destroy(projectile.Key, shown.SceneObject);
        }

        projectile.Instance.Destroy();
    }
}
