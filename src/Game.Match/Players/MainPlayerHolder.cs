using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Players;

/// <summary>Refers to the player of this program, his parts, and all players that are shown here.</summary>
public sealed class MainPlayerHolder(GameInputHolder inputHolder, GameInventoryHolder inventoryHolder, GameMovementHolder movementHolder)
    : NetworkBehaviourHolder<PlayerController>
{
    public GameInputHolder InputHolder { get; } = inputHolder;

    public GameInventoryHolder InventoryHolder { get; } = inventoryHolder;

    public GameMovementHolder MovementHolder { get; } = movementHolder;

    public GameVisibilityHolder VisibilityHolder { get; } = new();

    public List<SceneObject> SpawnedPlayers { get; } = [];

    public void SetupSpawnedPlayer(SceneObject player)
    {
        SpawnedPlayers.Add(player);
        player.GetComponent<PlayerController>()!.AddStartLocalPlayerHandler(OnPlayerStarted);
    }

    public void SetupUnspawnedPlayer(SceneObject player)
    {
        if (Behaviour.Exists() && Behaviour.SceneObject == player)
            Hold(null);

        SpawnedPlayers.RemoveAll(spawned => !spawned.Exists() || spawned == player);
    }

    private void OnPlayerStarted(SceneObject player) => Hold(player);

    private void Hold(SceneObject? player)
    {
        Behaviour = PartOf<PlayerController>(player);
        InputHolder.Behaviour = PartOf<GameInputController>(player);
        InventoryHolder.Behaviour = PartOf<GameInventoryController>(player);
        MovementHolder.Behaviour = PartOf<MovementController>(player);
        VisibilityHolder.Behaviour = PartOf<VisibilityController>(player);
    }

    private static T? PartOf<T>(SceneObject? player) where T : GameNetworkBehaviour => player.Exists() ? player.GetComponent<T>() : null;
}
