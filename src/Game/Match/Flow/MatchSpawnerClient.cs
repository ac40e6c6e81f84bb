using System.Numerics;
using Engine;
using Engine.Network;
using Game.Foundation;
using Game.Match.Core;
using Game.Match.Health;
using Game.Presentation.Characters;

namespace Game.Match.Flow;

/// <summary>Makes what the server spawns and gives it what only players see and hear.</summary>
public sealed class MatchSpawnerClient
{
    private readonly AbstractSceneObjectFactory _sceneObjectFactory;
    private readonly MainPlayerHolder _mainPlayerHolder;

    public MatchSpawnerClient(AbstractSceneObjectFactory sceneObjectFactory, MainPlayerHolder mainPlayerHolder)
    {
        _sceneObjectFactory = sceneObjectFactory;
        _mainPlayerHolder = mainPlayerHolder;
        Register("MatchReferee", static _ => { }, static made => made.Destroy());
        Register("MovementSync", static _ => { }, static made => made.Destroy());
        Register("Character", SetupPlayer, RemovePlayer);
    }

    /// <summary>A remote client makes the object itself; a host shares the server's and only gets the rest.</summary>
    private void Register(string templateName, Action<SceneObject> setup, Action<SceneObject> remove)
    {
        var template = _sceneObjectFactory.GetTemplateFromBundle(templateName);
        if (!template.Exists())
            throw new InvalidOperationException($"The content has no template {templateName}.");

        var id = template.GetComponent<NetworkIdentity>()!.TemplateId;
        ServerSpawnController.AddObjectSetup(id, setup, remove);
        Runtime.Current.Get<NetworkClient>().RegisterSpawnHandler(id, Create, remove);

        SceneObject Create(Vector3 position)
        {
            var made = _sceneObjectFactory.Instantiate(templateName, position, Quaternion.Identity)!;
            setup(made);
            return made;
        }
    }

    private void SetupPlayer(SceneObject player)
    {
        player.AddComponent<PlayerRendererController>();
        _mainPlayerHolder.SetupSpawnedPlayer(player);
        foreach (var dependent in player.GetComponents<IMainPlayerDependencyInjector>())
            dependent.SetupMainPlayerHolder(_mainPlayerHolder);
    }

    private void RemovePlayer(SceneObject player)
    {
        if (!player.Exists())
            return;

        _mainPlayerHolder.SetupUnspawnedPlayer(player);
        player.Destroy();
    }
}
