/*
 * Starts a local match inside the program and lets a view decide where its players stand. Play
 * returns at once while Begin creates the match, so a view asks IsReady each frame and uses
 * Holders, Own and Face only after it has been true. Face then sets the scene: it warps the
 * player, disarms and locks the others, and leaves one opponent in front.
 */
using System.Numerics;
using Game.Account.Connection;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Loading;
using Thicket.Serve;

namespace Thicket.Views;

/// <summary>A match in which all players stand still until a view moves them.</summary>
internal sealed class StagedMatch
{
    private const string UsualMode = "deathmatch";
    private const float SecondsToLand = 5;

    private HolderCollection? _holders;
    private float _sinceStart;

    private StagedMatch()
    {
    }

    /// <summary>
    /// Throws until Begin has stored the holders.
    /// </summary>
    public MainPlayerHolder Holders => _holders!.Value.MainPlayerHolder;

    /// <summary>The player of this program, once the match is ready.</summary>
    public PlayerController Own => Holders.Behaviour!;

    /// <summary>Whether all players have landed. Must be called once a frame.</summary>
    public bool IsReady
    {
        get
        {
            // Time counts only while the match runs and the player exists, and the sum is never
            // set back.
            if (_holders is { } holders && holders.MainPlayerHolder.Behaviour.Exists() && GameCore.MatchReferee is { State: MatchState.Running })
                _sinceStart += Runtime.Current.Time.Delta;

            // The time is compared first. It can only have grown after _holders was set, so
            // Holders does not throw here.
            return _sinceStart >= SecondsToLand && Holders.Behaviour.Exists();
        }
    }

    public static StagedMatch Play(string animal, string luggage = "", string mode = UsualMode)
    {
        var match = new StagedMatch();
        // The task is not awaited, so Begin itself has to react to a failed start.
        match.Begin(LocalMetagame.CreatePlayer(new RoleOptions("", 7788, "Player", animal, Luggage: luggage)), mode).Forget();
        return match;
    }

    /// <summary>Places a player, and an opponent in front of the player who holds still.</summary>
    public static HealthController? Face(PlayerController own, Vector3 place, float distance)
    {
        own.GetComponent<MovementController>()!.SyncWarp(place);
        HealthController? opponent = null;
        var players = GameCore.MatchReferee!.PlayersCollection;
        foreach (var other in players.BotsInGame.Concat(players.GuardsInGame))
        {
            if (other.GetComponent<MovementController>() is not { } movement)
                continue;

            // The first one from another team becomes the opponent, with bots tried before guards.
            // At place X 3 and distance 3.2 it lands at X 6.2, and the rest go to (-20, 0, -20).
            // If nobody qualifies, the result is null.
            var isOpponent = !opponent.Exists() && !GameCore.Instance!.RefereeHolder.IsSameTeam(own.NetId, movement.NetId, strongOnly: false);
            if (isOpponent)
                opponent = other.GetComponent<HealthController>();

            var weapons = other.GetComponent<GameInventoryController>()!;
            weapons.RemoveAllSkills();
            weapons.LockInventory(LockOrigin.Unknown, -1, int.MaxValue);
            movement.LockMovement(LockOrigin.Unknown, -1, int.MaxValue);
            movement.SyncWarp(isOpponent ? place + new Vector3(distance, 0, 0) : new Vector3(-20, 0, -20));
        }

        return opponent;
    }

    private async Task Begin(PlayerCredentials player, string mode)
    {
        try
        {
            var matches = MatchProgram.CreateFactory(new LoadProgressMap());
            var server = new GameNetworkServer(LocalMetagame.CreateCluster(mode), new QuenzaRoomRemote());
            // The cluster and the match get the same mode. Storing the result is what lets IsReady
            // start to count.
            _holders = await matches.CreateLocalMatch(server, new GameNetworkClientLocal(player), mode);
        }
        catch
        {
            // Ends the program, because the window would stay empty.
            Runtime.Current.Quit();
            throw;
        }
    }
}
