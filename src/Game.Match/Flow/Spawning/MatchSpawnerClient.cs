using System.Numerics;
using Engine.Network;
using Game.Match.Configuration;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Weapons;

namespace Game.Match.Flow;

/// <summary>Makes what the server spawns and gives it what only players see and hear.</summary>
public sealed class MatchSpawnerClient
{
    private const float FadingSeconds = 1;

    private readonly MainPlayerHolder _mainPlayerHolder;

    public MatchSpawnerClient(SceneObjectFactory sceneObjectFactory, GameConfig gameConfig, MainPlayerHolder mainPlayerHolder)
    {
        _mainPlayerHolder = mainPlayerHolder;
        foreach (var name in (string[])["MatchReferee", "MovementSync"])
            Register(sceneObjectFactory.GetTemplateFromBundle(name)!, static _ => { }, static made => made.Destroy());

        Register(sceneObjectFactory.GetTemplateFromBundle<ProjectileController>()!, static made => made.AddComponent<ProjectileRendererController>(), RemoveLater);
        Register(sceneObjectFactory.GetTemplateFromBundle<TimeBombInflictDamageController>()!, static made => made.AddComponent<TimeBombRendererController>(), RemoveLater);
        Register(sceneObjectFactory.GetTemplateFromBundle<FocusThrowController>()!, static made => made.AddComponent<FocusThrowRendererController>(), RemoveLater);
        Register(sceneObjectFactory.GetTemplateFromBundle<BombProjectileController>()!, static made => made.AddComponent<BombProjectileRendererController>(), RemoveLater);
        Register(sceneObjectFactory.GetTemplateFromBundle<ArrowRainController>()!, static made => made.AddComponent<ArrowRainRendererController>(), RemoveLater);
        Register(sceneObjectFactory.GetTemplateFromBundle<TrapController>()!, static made => made.AddComponent<TrapRendererController>(), Remove);
        var skills = gameConfig.SkillsConfig;
        Register(sceneObjectFactory.GetTemplateFromBundle<DroppableController>()!, SetupDroppable, Remove);
        foreach (var template in sceneObjectFactory.PlayerControllerTemplates)
            Register(template, SetupPlayer, RemovePlayer);

        void SetupDroppable(SceneObject droppable)
        {
            droppable.AddComponent<DroppableRendererController>().Setup(sceneObjectFactory, skills, mainPlayerHolder.InventoryHolder, mainPlayerHolder.VisibilityHolder);
            droppable.AddComponent<DroppableSoundController>();
        }
    }

    /// <summary>A remote client makes the object itself; a host shares the server's and only gets the rest.</summary>
    private static void Register(SceneObject template, Action<SceneObject> setup, Action<SceneObject> remove)
    {
        var id = template.GetComponent<NetworkIdentity>()!.TemplateId;
        ServerSpawnController.AddObjectSetup(id, setup, remove);
        Runtime.Current.Get<NetworkClient>().RegisterSpawnHandler(id, Create, remove);

        SceneObject Create(Vector3 position)
        {
            var made = template.Instantiate(position, Quaternion.Identity);
            setup(made);
            return made;
        }
    }

    /// <summary>What it has struck up still fades.</summary>
    private static void RemoveLater(SceneObject projectile)
    {
        if (projectile.Exists())
            projectile.AddComponent<SelfDestroyAfterDelayController>().Delay = FadingSeconds;
    }

    /// <summary>Gives back what was drawn for an object before that goes.</summary>
    private static void Remove(SceneObject leaving)
    {
        if (!leaving.Exists())
            return;

        foreach (var controller in leaving.GetComponents<IBaseRendererController>())
            controller.DestroyRenderer();

        leaving.Destroy();
    }

    private void SetupPlayer(SceneObject player)
    {
        player.AddComponent<PlayerRendererController>();
        player.AddComponent<RevivalRendererController>().Setup(_mainPlayerHolder);
        player.AddComponent<PlayerConcealmentController>();
        _mainPlayerHolder.SetupSpawnedPlayer(player);
        foreach (var dependent in player.GetComponents<IMainPlayerDependencyInjector>())
            dependent.SetupMainPlayerHolder(_mainPlayerHolder);
    }

    private void RemovePlayer(SceneObject player)
    {
        if (!player.Exists())
            return;

        _mainPlayerHolder.SetupUnspawnedPlayer(player);
        Remove(player);
    }
}
