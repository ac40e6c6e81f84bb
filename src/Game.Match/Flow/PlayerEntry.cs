using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;
using Game.Platform.Reporting;
using Protos;

namespace Game.Match.Flow;

/// <summary>The reasons for sending a player the state of the running match.</summary>
public enum SendInitialDataSource
{
    StartMatch,
    PlayerReconnect,
    PlayerReady,
    SpawnPlayer,
}

/// <summary>Admits players to a match, and lets players return who lost the connection.</summary>
/// <remarks>
/// A player enters in three steps: the metagame server confirms the player, the server sends the name of the arena, and once the
/// client has loaded it, the character is spawned. A returning player takes the same steps and gets the existing character back.
/// </remarks>
internal sealed partial class PlayerEntry : IDisposable
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial ServerDefines Defines { get; }

    internal const int BeginnersScore = 200;

    /// <summary>
    /// A player who was admitted before the start and has not loaded the arena by then waits for the next match. Otherwise a second
    /// account could join late as a spare life.
    /// </summary>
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

    /// <summary>Admits the waiting players once the arena is loaded.</summary>
    public void SendSceneToConnectedPlayers()
    {
        foreach (var (playerId, player) in _playersConnected.ToArray())
            Invite(playerId, player);
    }

    /// <summary>Sends a player the state of the match.</summary>
    public void SendInitialData(SceneObject character, SendInitialDataSource source) =>
        SendInitialData(ProfileOf(character), character.GetComponent<PlayerStatsController>() is { } stats ? stats.Kills : (byte)0, source);

    /// <summary>Sends the numbers of players and guards to all players and spectators who are connected.</summary>
    public void SendNumbers()
    {
        foreach (var player in Players.RealPlayersPool.Players.ToArray())
        {
            if (player.GetComponent<NetworkIdentity>() is { Connection.IsReady: true })
                SendInitialData(player, SendInitialDataSource.PlayerReady);
        }

        // Spectators do not see their own results.
        foreach (var spectator in Players.SpectatorsPool.Players.ToArray())
        {
            if (spectator.Exists() && spectator.GetComponent<NetworkIdentity>() is { Connection: { IsReady: true } connection })
                _referee.TargetInitialData(connection, new MatchInitialStruct(0, CountOf(Players.AllInGamePlayers), CountOf(Players.GuardsInGame), 0, 0));
        }
    }

    private void SendInitialData(PlayerProfile profile, byte kills, SendInitialDataSource source)
    {
        if (Players.GetConnectReady(profile.PlayerId) is not { } connection)
        {
            // The client is gone. The match does not wait for the player to come back.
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

    /// <summary>Replaces a player's character by another one at the same place.</summary>
    public void ChangeCharacter(PlayerController player, CharacterEnum character, string[] itemKeys, int[] itemLevels)
    {
        // An animal that cannot be played would leave the match without its player. A dead player must not return this way.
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

    /// <summary>Gives a player another character, without the skin, instinct and upgrade of the first one.</summary>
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

    /// <summary>Whether a player may join. Bots make room for people, but nobody may join with another account after dying.</summary>
    private bool HasPlaceFor(string? playerId)
    {
        if (playerId != null && Players.IsPlayerConnected(playerId))
            return true;

        if (playerId != null && _playersConnected.TryGetValue(playerId, out var player) && IsTooLate(player))
            return false;

        var others = _playersConnected.Count(other => other.Key != playerId && !_server.HasLeft(other.Key) && (other.Value.HasSpawned || other.Value.Connection.IsConnected));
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
        var former = _playersConnected.GetValueOrDefault(playerId);
        var isFromLobby = !_referee.State.HasStarted() || former.IsFromLobby;
        var player = _playersConnected[playerId] = new PlayerSpawnDelay(profile, teamId, estimatedSeconds, connection, HasSpawned: false, isFromLobby);

        // The player may have come from another device. The first one would wait for the arena until the end of the match.
        if (former.Connection is { IsConnected: true } other && other != connection)
            other.Disconnect();

        if (_referee.SpawnerServer != null)
            Invite(playerId, player);
    }

    /// <summary>Sends a player to the arena. The local client of a host has loaded it already, and is spawned at once.</summary>
    private void Invite(string playerId, PlayerSpawnDelay player)
    {
        if (player.Connection.IsLocal)
            SpawnPlayer(playerId, player);
        else
            SendScene(player.Connection);
    }

    private void OnPlayerSceneLoaded(NetworkConnection connection, string playerId)
    {
        // An altered client may say this all the time. Only a new connection has to learn everything again.
        if (Players.GetConnection(playerId) == connection)
            return;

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
        var team = player.Profile.TeamId = _referee.MatchMaker.FindTeam(player.Profile.Id, player.TeamId);
        var teammate = _referee.TeamManager.GetTeamObjects(team, strongOnly: false).Find(static member => member.Exists());
        var character = _referee.SpawnerServer!.SpawnRealPlayer(player.Profile, teammate);
        _referee.MatchMaker.AddPlayer(character);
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
                _referee.MatchBehaviour.PlayerJoined(character);
                SendInitialData(character, SendInitialDataSource.SpawnPlayer);
                _referee.SyncRules(player.Connection);
                break;
        }
    }

    private void OnPlayerReconnect(string playerId, NetworkConnection connection)
    {
        var former = Players.GetConnection(playerId);
        Players.ClientReconnection(playerId, connection);

        // The player may have come from another device. The first one would go on showing a match in which it controls nothing.
        if (former != connection && former is { IsConnected: true })
            former.Disconnect();

        if (_referee.State == MatchState.Running)
            ShowMatch(playerId, connection);
        else if (_referee.State >= MatchState.Finish)
        {
            _referee.SyncRules(connection);
            _referee.Notices.RepeatEnd(playerId, connection);
        }

        _referee.CheckCanStartMatch();
    }

    private void ShowMatch(string playerId, NetworkConnection connection)
    {
        var character = Players.RealPlayersPool.GetPlayerObject(playerId);
        if (character.Exists())
        {
            BotReplacerManager.GiveBack(character);
            EndActions(character);
            SendInitialData(character, SendInitialDataSource.PlayerReconnect);
            character.GetComponent<GameInventoryController>()!.InformOwner();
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

    /// <summary>Ends what the character is doing: the player's new client has not seen its beginning, and could neither steer nor end it.</summary>
    private static void EndActions(SceneObject character)
    {
        EndAim(character); // the server may not have noticed yet that the old connection is lost
        character.GetComponent<AbilitySystem>()?.EndRuns();
        if (character.GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.Special) is { HasAbilityGraph: false })
            character.GetComponent<GameInputController>()!.AddInput(new CancelSkillGameInput(InventorySlotType.Special), sendToServer: true, serverValidation: false);
    }

    /// <summary>Handles a player who gives up: the running match is lost, a lobby costs nothing. A bot plays on for the player.</summary>
    private void OnPlayerLeft(string playerId)
    {
        var character = Players.RealPlayersPool.GetPlayerObject(playerId);
        if (_referee.State == MatchState.Running && character.Exists())
            _referee.Notices.NotifyPlayerMatchEnded(character, attacker: null, PlayerGameResultType.Loser, hasGivenUp: true);
        else if (!_referee.State.HasStarted())
            _referee.Notices.Excuse(playerId);
    }

    private void OnPlayerDisconnect(NetworkConnection connection)
    {
        var character = Players.RealPlayersPool.GetPlayerObject(connection);
        if (!character.Exists())
            return;

        EndAim(character);
        if (_referee.Mode.NoTrophyOnDisconnect && _referee.State is MatchState.Lobby or MatchState.Running)
            Players.AddPlayerDisconnect(ProfileOf(character).PlayerId, GameCore.Tick);
    }

    /// <summary>Ends the aim of a character whose client is gone. Otherwise it would look in that direction until its next aim.</summary>
    private static void EndAim(SceneObject character) =>
        character.GetComponent<GameInputController>()!.AddInput(
            new AimHideGenericGameInput(InventorySlotType.Special, DelayToHide: 0, Cancelled: true), sendToServer: true, serverValidation: false);

    /// <summary>Decides whether this is a beginners' match. The first player decides, but any experienced player ends it.</summary>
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
