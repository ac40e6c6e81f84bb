/*
 * Tracks the spawned players and which of them is played here. Spawning lists a player and
 * subscribes to its local start; that event fills this holder and the input and movement holders
 * together, and unspawning the same player empties all three.
 */
using Engine;
using Game.Match.Core;
using Game.Match.Input;

namespace Game.Match.Health;

/// <summary>Refers to the player of this program, his parts, and all players that are shown here.</summary>
public sealed class MainPlayerHolder(GameInputHolder inputHolder, GameMovementHolder movementHolder) : NetworkBehaviourHolder<PlayerController>
{
    public GameInputHolder InputHolder { get; } = inputHolder;

    public GameMovementHolder MovementHolder { get; } = movementHolder;

    public List<SceneObject> SpawnedPlayers { get; } = [];

    public void SetupSpawnedPlayer(SceneObject player)
    {
        SpawnedPlayers.Add(player);
        player.GetComponent<PlayerController>()!.AddStartLocalPlayerHandler(OnPlayerStarted);
    }

    public void SetupUnspawnedPlayer(SceneObject player)
    {
        // Another player's removal must leave the local references alone.
        if (Behaviour.Exists() && Behaviour.SceneObject == player)
            Hold(null, null, null);

        // Also sweeps out players that were destroyed without being unspawned through here.
        SpawnedPlayers.RemoveAll(spawned => !spawned.Exists() || spawned == player);
    }

    private void OnPlayerStarted(SceneObject player) =>
        Hold(player.GetComponent<PlayerController>(), player.GetComponent<GameInputController>(), player.GetComponent<MovementController>());

    private void Hold(PlayerController? player, GameInputController? input, MovementController? movement)
    {
        Behaviour = player;
        InputHolder.Behaviour = input;
        MovementHolder.Behaviour = movement;
    }
}
