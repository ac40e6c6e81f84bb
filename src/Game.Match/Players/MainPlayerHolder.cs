using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Cameras;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Teams;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Players;

/// <summary>Holds the player that this client controls or watches, with its components, and all players that are shown here.</summary>
public sealed class MainPlayerHolder(GameInputHolder inputHolder, GameInventoryHolder inventoryHolder, GameMovementHolder movementHolder)
    : NetworkBehaviourHolder<PlayerController>
{
    public GameInputHolder InputHolder { get; } = inputHolder;

    public GameInventoryHolder InventoryHolder { get; } = inventoryHolder;

    public GameMovementHolder MovementHolder { get; } = movementHolder;

    public GameVisibilityHolder VisibilityHolder { get; } = new();

    public TeamInputHolder TeamInputHolder { get; } = new();

    /// <summary>The spectator object of the local player after death.</summary>
    public SpectatorHolder SpectatorHolder { get; } = new();

    public List<SceneObject> SpawnedPlayers { get; } = [];

    /// <summary>The profiles of all players who were ever shown here, by network id.</summary>
    public Dictionary<uint, PlayerProfile> MetPlayers { get; } = [];

    public void SetupSpawnedPlayer(SceneObject player)
    {
        SpawnedPlayers.Add(player);
        var controller = player.GetComponent<PlayerController>()!;
        controller.AddStartLocalPlayerHandler(OnPlayerStarted);
        controller.AddStartHandler(_ =>
        {
            if (controller.Profile is { } profile)
                MetPlayers[controller.NetId] = profile;
        });
    }

    public void SetupUnspawnedPlayer(SceneObject player)
    {
        if (Behaviour.Exists() && Behaviour.SceneObject == player)
            Hold(null);

        SpawnedPlayers.RemoveAll(spawned => !spawned.Exists() || spawned == player);
    }

    /// <summary>Holds a player, local or not, as soon as the object has started.</summary>
    public void SetupAnyPlayer(SceneObject? player)
    {
        if (player.Exists())
            player.GetComponent<PlayerController>()!.AddStartHandler(OnPlayerStarted);
    }

    private void OnPlayerStarted(SceneObject player)
    {
        Hold(player);
        SetupCamera(player).Forget();
        foreach (var observer in player.Each<IPostPlayerSetupCallback>())
            observer.PostPlayerSetup();
    }

    /// <summary>Sets the camera's view to the range that the player's animal sees. Waits for the camera, which may be created later.</summary>
    private static async Task SetupCamera(SceneObject player)
    {
        GameplayCameraController? camera;
        while (!(camera = GameplayCameraController.Main).Exists())
        {
            await GameTask.NextFrame();
            if (!player.Exists())
                return;
        }

        if (player.GetComponent<CameraModifier>() is { } modifier)
        {
            camera.SetZoomForRange(modifier.Range, ignoreLock: true);
            camera.ZoomLock = true;
        }
        else
        {
            camera.ZoomLock = false;
            camera.ResetZoom(ignoreLock: false);
        }
    }

    private void Hold(SceneObject? player)
    {
        Behaviour = PartOf<PlayerController>(player);
        InputHolder.Behaviour = PartOf<GameInputController>(player);
        InventoryHolder.Behaviour = PartOf<GameInventoryController>(player);
        MovementHolder.Behaviour = PartOf<MovementController>(player);
        VisibilityHolder.Behaviour = PartOf<VisibilityController>(player);
        TeamInputHolder.Behaviour = PartOf<TeamInputController>(player);
    }

    private static T? PartOf<T>(SceneObject? player) where T : GameNetworkBehaviour => player.Exists() ? player.GetComponent<T>() : null;
}
