using Engine.Network;
using Game.Match.Animals;
using Game.Match.Hosting;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;
using Game.Platform.Reporting;
using Protos;

namespace Game.Match.Flow;

/// <summary>Why a player is told of the running match.</summary>
public enum SendInitialDataSource
{
    StartMatch,
    PlayerReconnect,
    PlayerReady,
    SpawnPlayer,
}

/// <summary>Takes players into a match, and lets those back in who lost their connection.</summary>
/// <remarks>
/// A player comes in three steps: the metagame server vouches for him, his client is told the arena, and once it has
/// loaded that, his character is spawned. Whoever comes back goes the same way and finds his character again.
/// </remarks>
internal sealed partial class PlayerEntry : IDisposable
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial ServerDefines Defines { get; }

    internal const int BeginnersScore = 200;

    /// <summary>Whoever was let in before the start and has not loaded the arena by then waits for the next match; he might be a spare life of somebody else.</summary>
    private const int MostTicksToLoad = 90 * GameConstants.TicksPerSecond;

    private readonly MatchReferee _referee;
    private readonly GameNetworkServer _server;
    private readonly Dictionary<string, PlayerSpawnDelay> _playersConnected = [];
    private bool _isBeginnersMatchDecided;

    public PlayerEntry(MatchReferee referee, GameNetworkServer server)
    {
        (_referee, _server) = (referee, server);
        server.HasPlaceFor = HasPlaceFor;
        server.PlayerReadyHandler += OnPlayerReady;
        server.PlayerLoadedHandler += OnPlayerSceneLoaded;
        server.PlayerLeftHandler += OnPlayerLeft;
        server.OnDisconnectHandler += OnPlayerDisconnect;
    }

    private PlayersCollection Players => _referee.PlayersCollection;

    public void Dispose()
    {
        _server.HasPlaceFor = static _ => true;
        _server.PlayerReadyHandler -= OnPlayerReady;
        _server.PlayerLoadedHandler -= OnPlayerSceneLoaded;
        _server.PlayerLeftHandler -= OnPlayerLeft;
        _server.OnDisconnectHandler -= OnPlayerDisconnect;
    }

    /// <summary>The arena is there: lets those in who wait for it.</summary>
    public void SendSceneToConnectedPlayers()
    {
        foreach (var (playerId, player) in _playersConnected.ToArray())
            Invite(playerId, player);
    }

    /// <summary>Tells a player how the match stands.</summary>
    public void SendInitialData(SceneObject character, SendInitialDataSource source) =>
        SendInitialData(ProfileOf(character), character.GetComponent<PlayerStatsController>() is { } stats ? stats.Kills : (byte)0, source);

    private void SendInitialData(PlayerProfile profile, byte kills, SendInitialDataSource source)
    {
        if (Players.GetConnectReady(profile.PlayerId) is not { } connection)
        {
            // A player whose client is gone comes back or not; the match does not wait for him.
            ServerLog.LogWarning(
                "[NullClientConnection] MatchReferee.SendInitialData() :: nobody is there | player id: {playerID} ; MatchState: {matchState} ; SendInitialDataSource: {sendInitialDataSource}",
                profile.PlayerId, _referee.State, source);
            return;
        }

        var worth = _referee.Standings.GetPresentWorth(profile, _server.GetPlayerProfileAnswer(profile.PlayerId));
        _referee.TargetInitialData(
            connection,
            new MatchInitialStruct((short)worth.Trophies, CountOf(Players.AllInGamePlayers), CountOf(Players.GuardsInGame), (byte)Math.Clamp(worth.StarUnits, 0, byte.MaxValue), kills));
    }

    /// <summary>Puts a player's new character where the old one stood.</summary>
    public void ChangeCharacter(PlayerController player, CharacterEnum character, string[] itemKeys, int[] itemLevels)
    {
        // An animal that nobody can play would leave the match without its player, and the dead are not to come back.
        if (!(character is CharacterEnum.Random or CharacterEnum.None || MatchCheats.IsThere(character)) || !Players.AllInGamePlayers.Contains(player.SceneObject))
            return;

        if (!(_referee.MatchType.IsLocalMatch() || Defines.CheatsEnabled) || player.PlayerId is not { } id
            || _server.GetPlayerProfileAnswer(id) is not { } profile || Players.RealPlayersPool.GetConnectionById(id) is not { } connection)
            return;

        if (character is not (CharacterEnum.Random or CharacterEnum.None))
            Recast(profile, character.ToCharacterId()!);

        if (itemKeys.Length > 0)
        {
            var items = itemKeys.Zip(itemLevels).Where(static item => !string.IsNullOrWhiteSpace(item.First));
            profile.Items = new PlayerProfileItems { Items = { items.Select(static item => new PlayerProfileItem { Key = item.First, Level = Math.Max(0, item.Second) }) } };
        }

        var (old, netId) = (player.SceneObject, player.NetId);
        var teamId = player.Profile!.TeamId;
        _referee.RemovePlayer(old);
        var successor = _referee.SpawnerServer!.SpawnRealPlayer(profile, _referee.TeamManager.GetTeamObjects(teamId, strongOnly: false).Find(static member => member.Exists()));
        if (successor.GetComponent<MovementController>() is { } movement)
            movement.SyncWarp(old.Transform.Position);

        _referee.AddPlayer(successor, isBot: false, connection);
        foreach (var minion in SceneObjectContainer.GetSceneObjectsWithTag("Player").Where(other => other.GetComponent<PlayerController>() is { } child && child.ParentNetId == netId).ToArray())
            ServerSpawnController.UnSpawn(minion);

        ServerSpawnController.UnSpawn(old);
    }

    /// <summary>Gives a player another character, without what only the first one has.</summary>
    private static void Recast(GetPlayerProfileAnswer profile, string character)
    {
        if (profile.Char == character)
            return;

        (profile.Char, profile.ActiveCharSkin, profile.ActivePrimalInstinct, profile.CharacterUpgrade) = (character, 0, "", null);
    }

    private static byte CountOf(IReadOnlyList<SceneObject> players) => (byte)Math.Min(players.Count, byte.MaxValue);

    private static PlayerProfile ProfileOf(SceneObject player) => player.GetComponent<PlayerController>()!.Profile!;

    private static void SendScene(NetworkConnection connection) =>
        connection.Send(new SceneMessage(Core.CurrentRuleset.ArenaSceneName));

    /// <summary>Bots make room for people, but nobody may come as somebody else after his death.</summary>
    private bool HasPlaceFor(string? playerId)
    {
        if (playerId != null && Players.IsPlayerConnected(playerId))
            return true;

        if (playerId != null && _playersConnected.TryGetValue(playerId, out var player) && IsTooLate(player))
            return false;

        var others = _playersConnected.Count(other => other.Key != playerId && (other.Value.HasSpawned || other.Value.Connection.IsConnected));
        return others == 0 || (others < _referee.Places && (playerId != null || !_referee.State.HasStarted()));
    }

    private bool IsTooLate(PlayerSpawnDelay player) =>
        player is { IsFromLobby: true, HasSpawned: false } && _referee.State.HasStarted() && _referee.TicksSinceMatchStarted > MostTicksToLoad;

    private void OnPlayerReady(string playerId, string token, string teamId, int estimatedSeconds, NetworkConnection connection)
    {
        if (Players.IsPlayerConnected(playerId))
        {
            if (_referee.SpawnerServer == null)
                Refuse(connection, MatchErrorType.SceneNotLoaded_01, playerId, "the arena is gone");
            else
                SendScene(connection);

            return;
        }

        if (_server.GetPlayerProfileAnswer(playerId) is not { } profile)
        {
            Refuse(connection, MatchErrorType.PlayerNotFound_08, playerId, "the player has no profile");
            return;
        }

        var ruleset = Core.CurrentRuleset;
        if (ruleset.UseCustomMainChar && _referee.MatchType.IsLocalMatch())
            Recast(profile, ruleset.MainCharacterKey);

        DecideForBeginners(profile.Score);
        profile.TeamId = teamId;
        var isFromLobby = !_referee.State.HasStarted() || _playersConnected.GetValueOrDefault(playerId).IsFromLobby;
        var player = _playersConnected[playerId] = new PlayerSpawnDelay(profile, teamId, estimatedSeconds, connection, HasSpawned: false, isFromLobby);
        if (_referee.SpawnerServer != null)
            Invite(playerId, player);
    }

    /// <summary>The client inside the server's program has the arena already.</summary>
    private void Invite(string playerId, PlayerSpawnDelay player)
    {
        if (player.Connection.IsLocal)
            SpawnPlayer(playerId, player);
        else
            SendScene(player.Connection);
    }

    private void OnPlayerSceneLoaded(NetworkConnection connection, string playerId)
    {
        if (_playersConnected.TryGetValue(playerId, out var player) && _referee.SpawnerServer != null)
            SpawnPlayer(playerId, player with { Connection = connection });
        else
            Refuse(connection, MatchErrorType.PlayerNotFound_04, playerId, "nobody waits for the player");
    }

    private void SpawnPlayer(string playerId, PlayerSpawnDelay player)
    {
        if (IsTooLate(player))
        {
            Refuse(player.Connection, MatchErrorType.SceneNotLoaded_01, playerId, "the match has begun without the player");
            return;
        }

        try
        {
            if (Players.IsPlayerConnected(playerId))
                OnPlayerReconnect(playerId, player.Connection);
            else if (_referee.State <= MatchState.Running)
                SpawnNewPlayer(player);
            else
                Refuse(player.Connection, MatchErrorType.SceneNotLoaded_01, playerId, "the match is over");

            _playersConnected[playerId] = player with { HasSpawned = true };
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            ServerLog.LogException(exception, "[SendClientDisconnect] Exception at MatchReferee.SpawnPlayer() :: MatchID:{matchID}", _server.MatchId);
            Refuse(player.Connection, MatchErrorType.UnhandledException_01, playerId, "the player could not be spawned");
        }
    }

    private void SpawnNewPlayer(PlayerSpawnDelay player)
    {
        var teammate = _referee.TeamManager.GetTeamObjects(player.TeamId, strongOnly: false).Find(static member => member.Exists());
        var character = _referee.SpawnerServer!.SpawnRealPlayer(player.Profile, teammate);
        _referee.MatchMaker.AddPlayer(character, _referee.State.HasStarted() ? bot => _referee.RemovePlayer(bot) : null);
        _referee.AddPlayer(character, isBot: false, player.Connection);
        switch (_referee.State)
        {
            case MatchState.PreLobby:
                _referee.OnFirstPlayerConnects(player.Profile.ActiveCharScore, player.EstimatedSeconds);
                break;
            case MatchState.Lobby:
                _referee.LowerExpectedStart();
                _referee.CheckCanStartMatch();
                break;
            default:
                SendInitialData(character, SendInitialDataSource.SpawnPlayer);
                _referee.SyncRules(player.Connection);
                break;
        }
    }

    private void OnPlayerReconnect(string playerId, NetworkConnection connection)
    {
        Players.ClientReconnection(playerId, connection);
        if (_referee.State == MatchState.Running)
            ShowMatch(playerId, connection);
        else if (_referee.State == MatchState.Finish)
            _referee.Notices.RepeatEnd(playerId, connection);

        _referee.CheckCanStartMatch();
    }

    private void ShowMatch(string playerId, NetworkConnection connection)
    {
        var character = Players.RealPlayersPool.GetPlayerObject(playerId);
        if (character.Exists())
        {
            SendInitialData(character, SendInitialDataSource.PlayerReconnect);
            _referee.SyncRules(connection);
        }
        else if (Defines.ReconnectAsSpectator && Players.IsSpectator(playerId) && _referee.Notices.GetMissedEnd(playerId) is { } missed)
        {
            SendInitialData(new PlayerProfile(_server.GetPlayerProfileAnswer(playerId)!), missed.MatchEnded.Kills, SendInitialDataSource.PlayerReconnect);
            _referee.TargetOnReconnectAsSpectator(connection, missed);
        }
        else
        {
            _referee.Count("gameplay.referees.reconnect_failed", ("in_spectator", Players.IsSpectator(playerId).ToString()), ("reconnect_enabled", Defines.ReconnectAsSpectator.ToString()));
            Refuse(connection, MatchErrorType.PlayerNotFound_02, playerId, "the player has no character any more");
        }
    }

    /// <summary>Whoever gives up has lost where he stands; before the start there is nothing to lose. A bot plays on for him.</summary>
    private void OnPlayerLeft(string playerId)
    {
        var character = Players.RealPlayersPool.GetPlayerObject(playerId);
        if (_referee.State == MatchState.Running && character.Exists())
            _referee.Notices.NotifyPlayerMatchEnded(character, attacker: null, PlayerGameResultType.Loser);
        else if (!_referee.State.HasStarted())
            _referee.Notices.Excuse(playerId);
    }

    private void OnPlayerDisconnect(NetworkConnection connection)
    {
        var character = Players.RealPlayersPool.GetPlayerObject(connection);
        if (_referee.Mode.NoTrophyOnDisconnect && _referee.State is MatchState.Lobby or MatchState.Running && character.Exists())
            Players.AddPlayerDisconnect(ProfileOf(character).PlayerId, GameCore.Tick);
    }

    /// <summary>The first player decides, but nobody with experience plays among beginners.</summary>
    private void DecideForBeginners(int score)
    {
        if (!_isBeginnersMatchDecided || score >= BeginnersScore)
            _referee.IsMatchForBeginners = score < BeginnersScore;

        _isBeginnersMatchDecided = true;
    }

    private void Refuse(NetworkConnection connection, MatchErrorType type, string playerId, string reason)
    {
        _referee.Count("gameplay.referees.disconnect", ("error", type.ToString()));
        ServerLog.LogError("[SendClientDisconnect] {error} :: MatchID:{matchID} {reason} | id: {playerID}", type, _server.MatchId, reason, playerId);
        connection.SendError(type, $"[SendClientDisconnect] MatchID:{_server.MatchId} {reason} | id: {playerId}");
    }
}
