/*
 * Tells lobby clients where players and guards will land and which stickers are shown. On the
 * server, FixedUpdateLoop counts ticks and starts separate rounds for positions and stickers,
 * until the lobby ends and the object is unspawned. Two LandingMarkers lists hold the positions
 * last sent, so a new client gets full lists and a known one just the changes. On a client, the
 * OnTarget methods receive the calls, merge position changes into the same two lists and raise the
 * events.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Stickers;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>Sends all players in the lobby the landing positions and stickers of the others.</summary>
[Spawned]
public sealed partial class LandingController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial LandingPositionHolder Holder { get; }

    /// <summary>
    /// An index here is the player's place in MatchMakingPlayers. Stickers and team masks use the
    /// same numbering.
    /// </summary>
    private readonly LandingMarkers _players = new();
    private readonly LandingMarkers _guards = new();

    /// <summary>The clients that know all positions. A player who returns has a new client, which does not.</summary>
    private readonly HashSet<NetworkConnection> _informed = [];

    private int _ticks;

    /// <summary>Raised on a client with all players, all guards, the index of its own player, and a bit mask of the team-mates' indices.</summary>
    public event Action<IReadOnlyList<LandingPositionData>, IReadOnlyList<LandingPositionData>, byte, long>? OnUpdatePlayerPosition;

    /// <summary>Raised on a client with the stickers that players show now.</summary>
    public event Action<IReadOnlyList<LandingStickerData>>? OnUpdatePlayerStickers;

    /// <summary>
    /// Has no null check of its own. The methods below rely on FixedUpdateLoop having checked that
    /// the referee exists.
    /// </summary>
    private static MatchReferee Referee => GameCore.MatchReferee!;

    private static StickersConfigObject? Stickers => GameCore.Config.Find<StickersConfigObject>();

    public void FixedUpdateLoop()
    {
        if (!IsServer || !GameCore.MatchReferee.Exists())
            return;

        if (Referee.State is not (MatchState.PreLobby or MatchState.Lobby))
        {
            Enabled = false;
            Unspawn();
            return;
        }

        _ticks++;
        if (_ticks % GameConstants.LandingPositionUpdateTickRate == 0)
            SendPositions();

        if (_ticks % GameConstants.LandingStickerUpdateTickRate == 0)
            SendStickers();
    }

    [TargetCall(Channel = 2)]
    public partial void TargetSendPlayersPositionsDiff(
        NetworkConnection connection, byte[] newPlayerPositionIndexes, LandingPositionData[] newPlayerPositions,
        byte[] newGuardPositionIndexes, LandingPositionData[] newGuardPositions, byte index, long teamIndexes);

    [TargetCall] public partial void TargetUpdatePlayersStickers(NetworkConnection connection, LandingStickerData[] stickers);

    protected override void StartClientCallback() => Holder.Behaviour = this;

    protected override void OnDestroy()
    {
        // Another controller may have registered by the time this one is destroyed, and clearing
        // the holder then would lose it.
        if (ReferenceEquals(Holder.Behaviour, this))
            Holder.Behaviour = null;

        base.OnDestroy();
    }

    private static PlayerController ControllerOf(SceneObject player) => player.GetComponent<PlayerController>()!;

    private static LandingPositionData Describe(SceneObject player)
    {
        var profile = ControllerOf(player).Profile!;
        return new LandingPositionData(
            profile.CharacterKey, (byte)profile.SkinId, profile.IsSubscriber, profile.PrestigeTitle, player.Transform.Position.ToVector2());
    }

    private static IEnumerable<SceneObject> FindGuards()
    {
        // Without team rules, only the common guards are returned. Team guards come after them,
        // and the place in this sequence becomes the marker index.
        var teams = Referee.RulesCollection?.GetRulesComponent<TeamRules>();
        var guards = Referee.GuardManager.AllGuards;
        return teams.Exists() ? guards.Concat(teams.GuardTeams.SelectMany(static team => team.GuardsInGame)) : guards;
    }

    /// <summary>
    /// Bots, players without an id and players without a ready connection yield null, which both
    /// senders take as nobody to send to.
    /// </summary>
    private static NetworkConnection? ConnectionOf(SceneObject player) =>
        ControllerOf(player) is { IsBot: false, PlayerId: { } id } ? Referee.PlayersCollection.GetConnectReady(id) : null;

    private void SendPositions()
    {
        var players = Referee.MatchMaker.MatchMakingPlayers;
        // Update overwrites the stored positions, so it runs once per round, before the loop. A
        // call per recipient would find the changes for the first one and nothing for the rest.
        var (playerIndexes, playerPositions) = _players.Update(players.Select(Describe));
        var (guardIndexes, guardPositions) = _guards.Update(FindGuards().Select(Describe));
        for (var i = 0; i < players.Count && i <= byte.MaxValue; i++)
        {
            if (ConnectionOf(players[i]) is not { } connection)
                continue;

            var team = TeamOf(players, players[i]);
            // Add returns true just for a client that is not yet in the set. A new player skipped
            // above was not added, and so still gets the full lists once the connection is ready.
            if (_informed.Add(connection))
                TargetSendPlayersPositionsDiff(connection, _players.AllIndexes, _players.All, _guards.AllIndexes, _guards.All, (byte)i, team);
            else if (playerIndexes.Length + guardIndexes.Length > 0)
                TargetSendPlayersPositionsDiff(connection, playerIndexes, playerPositions, guardIndexes, guardPositions, (byte)i, team);
        }
    }

    /// <summary>
    /// Sets bit i if the player at index i has the same team id, the player's own bit included. A
    /// team at indexes 0 and 2 gives 1 | 4 = 5.
    /// </summary>
    private static long TeamOf(IReadOnlyList<SceneObject> players, SceneObject player)
    {
        var (team, members) = (ControllerOf(player).Profile!.TeamId, 0L);
        for (var i = 0; i < players.Count; i++)
            members |= ControllerOf(players[i]).Profile!.TeamId == team ? 1L << i : 0;

        return members;
    }

    private void SendStickers()
    {
        var players = Referee.MatchMaker.MatchMakingPlayers;
        var stickers = Stickers;
        var shown = new List<(LandingStickerData Sticker, string? OnlyTeam)>();
        for (var i = 0; i < players.Count; i++)
        {
            // A round takes at most one sticker from a player, so three waiting stickers need
            // three rounds. A sticker leaves the queue even if nobody can receive it.
            if (players[i].GetComponent<LandingSticker>() is not { } queue || !queue.Exists() || queue.ConsumeSticker() is not { } type)
                continue;

            // A null OnlyTeam shows the sticker to everyone. Without a sticker configuration, no
            // sticker is limited to a team.
            var isForTeam = stickers.Exists() && stickers.IsTeamSticker(type);
            shown.Add((new LandingStickerData((byte)i, type), isForTeam ? ControllerOf(players[i]).Profile!.TeamId : null));
        }

        foreach (var player in shown.Count > 0 ? Referee.PlayersCollection.RealPlayersPool.Players : [])
        {
            var team = ControllerOf(player).Profile!.TeamId;
            var seen = shown.Where(sticker => sticker.OnlyTeam is null || sticker.OnlyTeam == team).Select(static sticker => sticker.Sticker).ToArray();
            if (seen.Length > 0 && ConnectionOf(player) is { } connection)
                TargetUpdatePlayersStickers(connection, seen);
        }
    }

    private void OnTargetSendPlayersPositionsDiff(
        byte[] newPlayerPositionIndexes, LandingPositionData[] newPlayerPositions,
        byte[] newGuardPositionIndexes, LandingPositionData[] newGuardPositions, byte index, long teamIndexes)
    {
        // A host already has these values, because it is also the server.
        if (!IsServer)
        {
            _players.Take(newPlayerPositionIndexes, newPlayerPositions);
            _guards.Take(newGuardPositionIndexes, newGuardPositions);
        }

        // Listeners get the complete lists, even when the message held only changes.
        OnUpdatePlayerPosition?.Invoke(_players.All, _guards.All, index, teamIndexes);
    }

    private void OnTargetUpdatePlayersStickers(LandingStickerData[] stickers) => OnUpdatePlayerStickers?.Invoke(stickers);
}
