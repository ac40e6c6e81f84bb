/*
 * Registers at construction how the networked templates are made and removed on a player's side.
 * Register gives the same two callbacks to ServerSpawnController, which runs them on a host, and
 * to NetworkClient, whose handler first instantiates the template. The player callbacks also keep
 * MainPlayerHolder in step with the players present.
 */
using System.Numerics;
using Engine;
using Engine.Network;
using Game.Foundation;
using Game.Match.Attacks;
using Game.Match.Core;
using Game.Match.Health;
using Game.Presentation.Attacks;
using Game.Presentation.Characters;

namespace Game.Match.Flow;

/// <summary>Makes what the server spawns and gives it what only players see and hear.</summary>
public sealed class MatchSpawnerClient
{
    private const float FadingSeconds = 1;

    private readonly MainPlayerHolder _mainPlayerHolder;

    public MatchSpawnerClient(SceneObjectFactory sceneObjectFactory, MainPlayerHolder mainPlayerHolder)
    {
        _mainPlayerHolder = mainPlayerHolder;
        foreach (var name in (string[])["MatchReferee", "MovementSync"])
            Register(sceneObjectFactory.GetTemplateFromBundle(name)!, static _ => { }, static made => made.Destroy());

        Register(sceneObjectFactory.GetTemplateFromBundle<ProjectileController>()!, static made => made.AddComponent<ProjectileRendererController>(), RemoveLater);
        foreach (var template in sceneObjectFactory.PlayerControllerTemplates)
            Register(template, SetupPlayer, RemovePlayer);
    }

    /// <summary>A remote client makes the object itself; a host shares the server's and only gets the rest.</summary>
    private static void Register(SceneObject template, Action<SceneObject> setup, Action<SceneObject> remove)
    {
        var id = template.GetComponent<NetworkIdentity>()!.TemplateId;
        // The first callbacks for an id stay until Clear, so a second instance made before that
        // leaves a host with the earlier MainPlayerHolder.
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

    private void SetupPlayer(SceneObject player)
    {
        // Comes before the GetComponents call below, which finds only what is already on the
        // player.
        player.AddComponent<PlayerRendererController>();
        _mainPlayerHolder.SetupSpawnedPlayer(player);
        foreach (var dependent in player.GetComponents<IMainPlayerDependencyInjector>())
            dependent.SetupMainPlayerHolder(_mainPlayerHolder);
    }

    private void RemovePlayer(SceneObject player)
    {
        // An entry for a player that is already gone stays in SpawnedPlayers until the next
        // SetupUnspawnedPlayer sweeps it out.
        if (!player.Exists())
            return;

        // Must precede Destroy, because the holder compares its current player with this object
        // while both still exist.
        _mainPlayerHolder.SetupUnspawnedPlayer(player);
        player.Destroy();
    }
}
