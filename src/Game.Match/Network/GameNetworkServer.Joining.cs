using System.Net;
using Engine.Network;
using Game.Account.Matches;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Platform.Reporting;
using Protos;

namespace Game.Match.Network;

/// <remarks>
/// The metagame server identifies players by their access tokens. Ids that clients send are only compared with its answer. A connection
/// belongs to the player for whom it was admitted, whatever later messages claim.
/// </remarks>
public sealed partial class GameNetworkServer
{
    private const string UnauthorizedText =
        "[SendClientDisconnect] GameNetworkServer.OnReadyForMatch() :: Unauthorized player tried to enter match | playerMsg.Id: {playerID}";

    /// <summary>Seconds for which a match without connected players waits for those who lost their connections.</summary>
    private const double SecondsToComeBack = 30;

    private const double SecondsToSayGoodbye = 0.3;

    /// <summary>Additional seconds that a connection stays open after a request's timeout.</summary>
    private const double SecondsToHearAnswer = 1;

    private readonly Dictionary<string, GetPlayerProfileAnswer> _playerProfiles = [];
    private readonly Dictionary<string, AuthorizedPlayerRoom> _playerAuthorizedByToken = [];
    private readonly Dictionary<NetworkConnection, string> _playerByConnection = [];

    /// <summary>The connections for which the metagame server was asked already.</summary>
    private readonly HashSet<NetworkConnection> _askedFor = [];

    /// <summary>The connections whose request to join is being checked.</summary>
    private readonly HashSet<NetworkConnection> _atTheDoor = [];

    /// <summary>The connections that wait for the next match.</summary>
    private readonly HashSet<NetworkConnection> _deferred = [];

    /// <summary>The players who have been admitted at least once. The metagame server also announces players who may never connect.</summary>
    private readonly HashSet<string> _visitors = [];

    /// <summary>The players who have left this match for good.</summary>
    private readonly HashSet<string> _left = [];

    private double _lastVisited;

    /// <summary>
    /// Whether the match can end because no player needs it: players have left for good or others wait for the next match, and the missing
    /// ones do not return.
    /// </summary>
    public bool IsDeserted =>
        (_left.Count > 0 || _deferred.Count > 0) && _playerByConnection.Count == 0 && (_left.Count == _playerProfiles.Count || Now - _lastVisited > SecondsToComeBack);

    private static double Now => Runtime.Current.Time.RealNow;

    /// <summary>The profile of an admitted player; null for all others.</summary>
    public GetPlayerProfileAnswer? GetPlayerProfileAnswer(string playerId) => _playerProfiles.GetValueOrDefault(playerId);

    /// <summary>The number of players who have entered this match, plus that of those who have left it for good. It grows with each change.</summary>
    public int Movements => _visitors.Count + _left.Count;

    /// <summary>Whether a player has left this match for good.</summary>
    public bool HasLeft(string playerId) => _left.Contains(playerId);

    /// <summary>Removes a player who has joined another match, even if the client is still connected here.</summary>
    public void Dismiss(string playerId)
    {
        if (!_playerProfiles.ContainsKey(playerId))
            return;

        Leave(playerId);
        foreach (var (connection, _) in _playerByConnection.Where(known => known.Value == playerId).ToArray())
            SayGoodbye(connection).Forget();
    }

    /// <summary>Lists the admitted players who have not left for good.</summary>
    public IEnumerable<RoomPlayer> DescribePlayers() =>
        from player in _playerAuthorizedByToken.Values
        where _visitors.Contains(player.PlayerId) && !_left.Contains(player.PlayerId)
        select new RoomPlayer { Id = player.PlayerId, TeamId = player.TeamId, IsPayingEnergy = _playerProfiles[player.PlayerId].IsPayingEnergy };

    /// <summary>Asks the metagame server for the players who are about to connect to this match.</summary>
    public async Task GetConnectedPlayers()
    {
        LogDebug("pooling players in game");
        try
        {
            var args = new GetMatchPlayersArgs { MatchId = CurrentMatchId, PresentPlayerIds = { _playerProfiles.Keys } };
            foreach (var player in (await IPlayerRemote.Over(_clusterServer).GetMatchPlayers(args)).Players)
            {
                if (!_playerProfiles.TryAdd(player.Profile.Id, player.Profile))
                    continue;

                _roomRemote.AuthorizePlayerInRoom(player.Profile.Id, player.TeamId, player.GameMode, player.Profile.GameModeSlotsGroup);
                _playerAuthorizedByToken[player.AccessToken] = new AuthorizedPlayerRoom(player.Profile.Id, player.TeamId, 0);
            }
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            ServerLog.LogException(exception, "<GameNetworkServer> error pooling players in game");
        }
    }

    private void OnReadyForMatch(NetworkConnection connection, GameNetworkPlayerReadyMsg message) => Receive(connection, message).Forget();

    /// <summary>Checks a request to join. The match does not wait for the metagame server's answer.</summary>
    private async Task Receive(NetworkConnection connection, GameNetworkPlayerReadyMsg message)
    {
        if (!_atTheDoor.Add(connection))
            return;

        try
        {
            var token = message.PlayerToken ?? "";
            var isExpected = await IsExpected(connection, token);
            var room = isExpected ? await Identify(connection, token) : null;

            // The client may have disconnected, or the match may have ended, before the answer arrived.
            if (!connection.IsConnected || !_atTheDoor.Contains(connection))
                return;

            if (!isExpected)
                Defer(connection);
            else if (room is { } known && known.PlayerId == message.Id && Bind(connection, known.PlayerId))
                LetIn(connection, message, known);
            else
                TurnAway(connection, message);
        }
        finally
        {
            _atTheDoor.Remove(connection);
        }
    }

    private void LetIn(NetworkConnection connection, GameNetworkPlayerReadyMsg message, AuthorizedPlayerRoom room)
    {
        LogInfo("<PlayerReady> Version: {clientVersion} PlayerId: {playerID}", ServerLog.Quote(message.GameVersion), room.PlayerId);
        if (_left.Contains(room.PlayerId) || !HasPlaceFor(room.PlayerId))
        {
            _playerByConnection.Remove(connection);
            Defer(connection);
            return;
        }

        _visitors.Add(room.PlayerId);
        NetworkServer.Admit(connection);
        PlayerReadyHandler?.Invoke(room.PlayerId, message.PlayerToken!, room.TeamId, room.EstimatedTimeSeconds, connection);
    }

    private void TurnAway(NetworkConnection connection, GameNetworkPlayerReadyMsg message)
    {
        if (MayStrangersLog())
            LogError(UnauthorizedText, ServerLog.Quote(message.Id));

        connection.SendError(MatchErrorType.PlayerNotAuthorized_01, UnauthorizedText, channel: 2);
    }

    /// <summary>
    /// Whether a client may ask to join. If the match takes no further strangers, only announced players may, so the metagame server is asked
    /// once more for new ones.
    /// </summary>
    private async Task<bool> IsExpected(NetworkConnection connection, string token)
    {
        if (HasPlaceFor(null) || _playerAuthorizedByToken.ContainsKey(token))
            return true;

        if (MayAskFor(connection))
            await GetConnectedPlayers();

        return _playerAuthorizedByToken.ContainsKey(token);
    }

    /// <summary>
    /// Lets a client wait until the match ends and its connection closes. It receives nothing of this match, and can join the next one.
    /// </summary>
    private void Defer(NetworkConnection connection)
    {
        _deferred.Add(connection);
        NetworkServer.LetWait(connection);
        connection.Send(new GameNetworkPlayerWaitsMsg());
    }

    /// <summary>Finds the player of an access token. The metagame server is asked once for each token, and once for each connection.</summary>
    private async Task<AuthorizedPlayerRoom?> Identify(NetworkConnection connection, string token)
    {
        if (_playerAuthorizedByToken.TryGetValue(token, out var known))
            return known;

        if (!MayAskFor(connection))
            return null;

        try
        {
            return await Ask(token, connection.Origin);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            if (MayStrangersLog())
                ServerLog.LogException(exception, "<GameNetworkServer> error get player profile");

            return null;
        }
    }

    /// <summary>Whether the metagame server may be asked, once for each connection. Extends the connection's timeout until the answer.</summary>
    private bool MayAskFor(NetworkConnection connection)
    {
        if (!_askedFor.Add(connection))
            return false;

        NetworkServer.LetWait(connection, ServerDefines.RpcReqTimeout / 1000.0 + SecondsToHearAnswer);
        return true;
    }

    private void OnSceneLoaded(NetworkConnection connection, GameNetworkPlayerLoadedMsg message)
    {
        if (_playerByConnection.TryGetValue(connection, out var playerId))
        {
            PlayerLoadedHandler?.Invoke(connection, playerId);
            return;
        }

        if (MayStrangersLog())
            LogError("A client that was not let in has loaded the arena | playerMsg.Id: {playerID}", ServerLog.Quote(message.Id));

        connection.SendError(MatchErrorType.PlayerNotAuthorized_01, "The player was not let in.", channel: 2);
    }

    private void OnLeft(NetworkConnection connection)
    {
        if (_playerByConnection.TryGetValue(connection, out var playerId))
            Leave(playerId);

        SayGoodbye(connection).Forget();
    }

    private void Leave(string playerId)
    {
        if (!_left.Add(playerId))
            return;

        LogInfo("{playerID} has left for good", playerId);
        PlayerLeftHandler?.Invoke(playerId);
    }

    /// <summary>Closes a connection after a delay, so that the last messages still reach the player.</summary>
    private static async Task SayGoodbye(NetworkConnection connection)
    {
        await GameTask.Delay(SecondsToSayGoodbye, Clock.Unscaled);
        if (connection.IsConnected)
            connection.Disconnect();
    }

    /// <summary>Assigns a connection to a player; false when it belongs to another one.</summary>
    private bool Bind(NetworkConnection connection, string playerId)
    {
        _playerByConnection.TryAdd(connection, playerId);
        return _playerByConnection[connection] == playerId;
    }

    private async Task<AuthorizedPlayerRoom?> Ask(string token, string origin)
    {
        var isHere = !IPAddress.TryParse(origin, out var address) || IPAddress.IsLoopback(address);
        var args = new PlayerEnterArgs { AccessToken = token, MatchId = CurrentMatchId, Region = Region, Origin = isHere ? "" : origin };
        var answer = await IPlayerRemote.Over(_clusterServer).PlayerEnterRoom(args);
        if (answer.Profile is not { } profile)
        {
            var ruleset = GameCore.Enabled ? Core.CurrentRuleset.RulesetName : null;
            if (MayStrangersLog())
                LogError("No profile for a player of match {matchID}, ruleset {ruleset}", MatchId, ruleset);

            return null;
        }

        // Another connection with the same token may have received its answer first.
        if (_playerAuthorizedByToken.TryGetValue(token, out var room))
            return room;

        LogPlayer(profile, answer.TeamId);
        _playerProfiles[profile.Id] = profile;
        _roomRemote.AuthorizePlayerInRoom(profile.Id, answer.TeamId, answer.GameMode, profile.GameModeSlotsGroup);
        return _playerAuthorizedByToken[token] = new AuthorizedPlayerRoom(profile.Id, answer.TeamId, (int)answer.EstimatedTime);
    }

    private static void LogPlayer(GetPlayerProfileAnswer profile, string teamId) =>
        LogInfo(
            "player with name {name}, global score {score}, char {char}, char score {activeCharScore}, teamId {teamID}, "
            + "nextChest {nextChestType}, maxGold {maxGoldToWin}, goldFactor {goldTimeFactor}, chestUnitsToWinReward {chestUnitsToWinReward}, "
            + "isPayingEnergy = {isPayingEnergy}, GameModeSlotsGroup = {gameModeSlotsGroup}, items ({itemList}) joined!",
            profile.Name, profile.Score, profile.Char, profile.ActiveCharScore, teamId,
            profile.NextChest?.Type, profile.MaxGoldToWin, profile.GoldTimeFactor, profile.ChestUnitsToWinReward,
            profile.IsPayingEnergy, profile.GameModeSlotsGroup,
            string.Join(", ", (profile.Items?.Items ?? []).Select(static item => $"[{item.Key}/{item.Level}]")));
}
