using Engine.Network;
using Game.Account.Matches;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Platform.Reporting;
using Protos;

namespace Game.Match.Network;

/// <remarks>
/// Who a player is, the metagame server says, by the access token. What a client says of itself only has to agree: its
/// connection belongs to the player it was let in for, whatever later messages claim.
/// </remarks>
public sealed partial class GameNetworkServer
{
    private const string UnauthorizedText =
        "[SendClientDisconnect] GameNetworkServer.OnReadyForMatch() :: Unauthorized player tried to enter match | playerMsg.Id: {playerID}";

    /// <summary>For so long, a match in which nobody else is left waits for players who lost their connections.</summary>
    private const double SecondsToComeBack = 30;

    private const double SecondsToSayGoodbye = 0.3;

    private readonly Dictionary<string, GetPlayerProfileAnswer> _playerProfiles = [];
    private readonly Dictionary<string, AuthorizedPlayerRoom> _playerAuthorizedByToken = [];
    private readonly Dictionary<NetworkConnection, string> _playerByConnection = [];

    /// <summary>The connections for whose sake the metagame server was asked who they are.</summary>
    private readonly HashSet<NetworkConnection> _askedFor = [];

    /// <summary>The connections that wait for the next match.</summary>
    private readonly HashSet<NetworkConnection> _deferred = [];

    /// <summary>The players who do not come back to this match.</summary>
    private readonly HashSet<string> _left = [];

    private double _lastVisited;

    /// <summary>Players have left for good or others wait for the next match, and those who are missing do not come back: nobody needs this one any more.</summary>
    public bool IsDeserted =>
        (_left.Count > 0 || _deferred.Count > 0) && _playerByConnection.Count == 0 && (_left.Count == _playerProfiles.Count || Now - _lastVisited > SecondsToComeBack);

    private static double Now => Runtime.Current.Time.RealNow;

    /// <summary>The profile of a player who was let in; none for anybody else.</summary>
    public GetPlayerProfileAnswer? GetPlayerProfileAnswer(string playerId) => _playerProfiles.GetValueOrDefault(playerId);

    /// <summary>Whether a player has said that he does not come back to this match.</summary>
    public bool HasLeft(string playerId) => _left.Contains(playerId);

    /// <summary>Asks the metagame server who an access token belongs to, once for each token.</summary>
    public bool AuthorizePlayer(string token, out AuthorizedPlayerRoom room)
    {
        if (_playerAuthorizedByToken.TryGetValue(token, out room))
            return true;

        try
        {
            return TryEnter(token, out room);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            if (MayStrangersLog())
                ServerLog.LogException(exception, "<GameNetworkServer> error get player profile");

            room = default;
            return false;
        }
    }

    /// <summary>Learns from the metagame server who else is on the way to this match.</summary>
    public void GetConnectedPlayers()
    {
        LogDebug("pooling players in game");
        try
        {
            var args = new GetMatchPlayersArgs { MatchId = CurrentMatchId, PresentPlayerIds = { _playerProfiles.Keys } };
            foreach (var player in WaitFor(IPlayerRemote.Over(_clusterServer).GetMatchPlayers(args)).Players)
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

    private void OnReadyForMatch(NetworkConnection connection, GameNetworkPlayerReadyMsg message)
    {
        if (!IsExpected(connection, message.PlayerToken ?? ""))
        {
            Defer(connection);
            return;
        }

        if (!TryLetIn(connection, message, out var room))
        {
            if (MayStrangersLog())
                LogError(UnauthorizedText, ServerLog.Quote(message.Id));

            connection.SendError(MatchErrorType.PlayerNotAuthorized_01, UnauthorizedText, channel: 2);
            return;
        }

        LogInfo("<PlayerReady> Version: {clientVersion} PlayerId: {playerID}", ServerLog.Quote(message.GameVersion), room.PlayerId);
        if (_left.Contains(room.PlayerId) || !HasPlaceFor(room.PlayerId))
        {
            _playerByConnection.Remove(connection);
            Defer(connection);
            return;
        }

        NetworkServer.Admit(connection);
        PlayerReadyHandler?.Invoke(room.PlayerId, message.PlayerToken!, room.TeamId, room.EstimatedTimeSeconds, connection);
    }

    /// <summary>False for a stranger when the match takes no more of them. The metagame server may have announced him since it was last asked.</summary>
    private bool IsExpected(NetworkConnection connection, string token)
    {
        if (HasPlaceFor(null) || _playerAuthorizedByToken.ContainsKey(token))
            return true;

        if (_askedFor.Add(connection))
            GetConnectedPlayers();

        return _playerAuthorizedByToken.ContainsKey(token);
    }

    /// <summary>Keeps a client until the match ends and closes the connection; then he can come to the next one. Of this one he hears nothing.</summary>
    private void Defer(NetworkConnection connection)
    {
        _deferred.Add(connection);
        NetworkServer.LetWait(connection);
        connection.Send(new GameNetworkPlayerWaitsMsg());
    }

    private bool TryLetIn(NetworkConnection connection, GameNetworkPlayerReadyMsg message, out AuthorizedPlayerRoom room)
    {
        room = default;
        var token = message.PlayerToken ?? "";
        // The match stands still while the metagame server is asked, so that each connection gets one question.
        return (_playerAuthorizedByToken.ContainsKey(token) || _askedFor.Add(connection))
            && AuthorizePlayer(token, out room)
            && room.PlayerId == message.Id
            && Bind(connection, room.PlayerId);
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
        if (_playerByConnection.TryGetValue(connection, out var playerId) && _left.Add(playerId))
        {
            LogInfo("{playerID} has left for good", playerId);
            PlayerLeftHandler?.Invoke(playerId);
        }

        SayGoodbye(connection).Forget();
    }

    /// <summary>What the player has just been told has to reach him first.</summary>
    private static async Task SayGoodbye(NetworkConnection connection)
    {
        await GameTask.Delay(SecondsToSayGoodbye, Clock.Unscaled);
        if (connection.IsConnected)
            connection.Disconnect();
    }

    /// <summary>Makes a connection a player's; false when it is another one's.</summary>
    private bool Bind(NetworkConnection connection, string playerId)
    {
        _playerByConnection.TryAdd(connection, playerId);
        return _playerByConnection[connection] == playerId;
    }

    private bool TryEnter(string token, out AuthorizedPlayerRoom room)
    {
        room = default;
        var args = new PlayerEnterArgs { AccessToken = token, MatchId = CurrentMatchId, Region = Region };
        var answer = WaitFor(IPlayerRemote.Over(_clusterServer).PlayerEnterRoom(args));
        if (answer.Profile is not { } profile)
        {
            var ruleset = GameCore.Enabled ? Core.CurrentRuleset.RulesetName : null;
            if (MayStrangersLog())
                LogError("No profile for a player of match {matchID}, ruleset {ruleset}", MatchId, ruleset);

            return false;
        }

        LogPlayer(profile, answer.TeamId);
        _playerProfiles[profile.Id] = profile;
        _roomRemote.AuthorizePlayerInRoom(profile.Id, answer.TeamId, answer.GameMode, profile.GameModeSlotsGroup);
        room = new AuthorizedPlayerRoom(profile.Id, answer.TeamId, (int)answer.EstimatedTime);
        _playerAuthorizedByToken.Add(token, room);
        return true;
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
