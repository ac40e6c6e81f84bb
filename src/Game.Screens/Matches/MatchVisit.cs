using System.Diagnostics;
using Engine.Network;
using Game.Account.Friends;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Match.Analytics;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Matches;
using Game.Metagame.Players;
using Game.Metagame.Teams;
using Game.Metagame.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Startup;
using Game.Screens.Tutorials;
using Protos;
using MatchType = Game.Match.Flow.MatchType;
using Player = Game.Metagame.Players.Player;
using Region = Game.Platform.Device.Region;

namespace Game.Screens.Matches;

/// <summary>One match of the player: finds it, joins it, books its result, and leaves it.</summary>
/// <remarks>The match runs on a remote server, or is hosted by this program.</remarks>
internal sealed partial class MatchVisit(MatchWish wish) : IGameNetworkClientObserver, IMatchRefereeObserver
{
    /// <summary>The number of searches: a server that first has to open another room may need longer than the timeout of a single search.</summary>
    private const int TriesToFind = 3;

    /// <summary>Seconds without an answer after which a match that the player wants to rejoin is considered over.</summary>
    private const double SecondsToAnswerReturn = 4;

    /// <summary>The longest part of a frame that counts as waiting, in seconds. The rest is a delay of this program, not of the server.</summary>
    private const double LongestFrame = 0.1;

    /// <summary>The longest time that a leaving player waits for the result of the match, in seconds.</summary>
    private const double SecondsToWaitForResult = 3;

    /// <summary>Time for sending the message that the player leaves, in seconds.</summary>
    private const double SecondsToSendFarewell = 0.1;

    private const string ServerGone = "MatchGone";
    private const string NoRoomYet = $"CB-{QuenzaCodes.NotFound}";
    private const string NoAnswerYet = $"TO-{QuenzaCodes.Timeout}";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MatchmakingClient Matchmaking { get; }
    [Dependency] private partial MetagameTeamClient Teams { get; }
    [Dependency] private partial IMatchHost Host { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial MetagamePlayerClient Account { get; }
    [Dependency] private partial Player Credentials { get; }
    [Dependency] private partial IAppDelegate? App { get; }
    [Dependency] private partial NetworkSession Network { get; }

    private readonly MatchReporter _reporter = new() { IsFromSagaMap = wish.IsFromSagaMap };
    private readonly MatchExit _exit = new() { IsReturn = wish is { Match: not null, IsReturn: true } };
    private readonly Scene _menus = Runtime.Current.Scenes.Active;
    private readonly TaskCompletionSource<string> _arena = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly TaskCompletionSource<MatchProblem> _lost = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly Stopwatch _setup = new();

    /// <summary>The names of the party's members who play in this match, also of those who have fallen or left since.</summary>
    private readonly HashSet<string> _mates = [];

    private GameNetworkClient? _client;
    private MatchState _state = MatchState.PreLobby;
    private MatchType _type;
    private string _matchId = "";
    private string _beatenBy = "";
    private bool _isFinished;

    /// <summary>Whether the match server has answered at all.</summary>
    private bool _wasReached;

    /// <summary>The result of the match; none before it is over for the player.</summary>
    public SummaryScreenModel? Result
    {
        get => _exit.Result.Value;
        private set => _exit.Result.Value = value;
    }

    /// <inheritdoc cref="MatchExit.Overview"/>
    public MatchOverview? Overview => _exit.Overview;

    /// <summary>The game mode.</summary>
    public MetagameGameMode? Mode { get; } = FindMode(wish);

    /// <summary>Whether the player rejoins a match after a lost connection.</summary>
    public bool IsReturn => _exit.IsReturn;

    /// <summary>Whether the account may lack the result, or contain it twice: the server may have reported it before this visit received it.</summary>
    public bool IsUnsure => _client is GameNetworkClientRemote && (IsReturn || (Result == null && _state.HasStarted()));

    private MatchFactory Matches => Host.Matches;

    private bool HasLeft => _exit.Left.IsCompleted;

    /// <summary>Whether the player could not rejoin the match, which is over or out of reach.</summary>
    public bool IsMissed { get; private set; }

    /// <summary>The replacement for a match that has vanished before it began; none in all other cases.</summary>
    public MatchWish? Next { get; private set; }

    /// <summary>Moves the player to another match, unless the present one has begun.</summary>
    public void Move(DataMatchInfo match)
    {
        if (_client is not GameNetworkClientRemote || _state.HasStarted() || match.MatchId == _matchId)
            return;

        Next = wish with { Match = match, IsReturn = false };
        Lose(ServerGone);
    }

    /// <summary>
    /// Gives up the match after a report that its server has ended, if the server
    /// has also stopped sending. A bad connection alone has a longer timeout.
    /// </summary>
    public void Doubt()
    {
        if (_client is GameNetworkClientRemote { IsConnected: true } && Network.Clock.Silence > MatchmakingClient.LongestSilence)
            Lose(ServerGone);
    }

    /// <summary>Whether the leader of the player's team has cancelled before the match began.</summary>
    public bool IsCalledOff { get; private set; }

    /// <summary>Takes the player out of the lobby after the team's leader has cancelled. A match that has begun goes on.</summary>
    public void CallOff()
    {
        if (wish.Match == null || IsReturn || _state.HasStarted() || HasLeft)
            return;

        IsCalledOff = true;
        _exit.Leave();
    }

    /// <summary>Leaves the match or cancels the search, because the player wants to.</summary>
    public void GiveUp() => _exit.Leave();

    /// <summary>Takes the player into the match. Ends when the player leaves it, or it is lost.</summary>
    /// <returns>The problem; none if the player has left voluntarily.</returns>
    public async Task<MatchProblem?> Play()
    {
        Runtime.Current.Set(_exit);
        Runtime.Current.Leaving += OnLeaving;
        if (!wish.IsAlone && !IsReturn)
            _setup.Start();

        if (wish is { IsAlone: false, Match: null, IsSecondTry: false })
            _reporter.Attempt(wish.IsPayingEnergy ? GameModeType.Event : Mode?.Type ?? GameModeType.Solo);

        (Session.IsPayingEnergy, Session.GameModeSlotsGroup) = (wish.IsPayingEnergy, wish.GameModeSlotsGroup);
        try
        {
            if (wish.Lesson is { } lesson)
                await Learn(lesson);
            else if (wish.Practice is { } practice)
                await PlayAlone(practice, practice.IsDeathmatch() ? MatchType.LocalTeamDeathMatch : MatchType.LocalSolo);
            else if (await First(Find()) is { } match)
                await Enter(match);
        }
        catch (RequestException failure)
        {
            return HasLeft || IsForAll(failure) ? null : new MatchProblem(failure.Code == NoRoomYet ? "matchmaking_no_room" : "matchmaking_failed", $"MM-{failure.Code}", IsMatchLost: false);
        }
        catch (InvalidOperationException exception) when (GameCore.Enabled)
        {
            Log.Exception(exception);
            new GameplayNetworkObserver().OnArenaFailed(GameCore.Instance!.CurrentRuleset.ArenaSceneName);
            return new MatchProblem("matchmaking_failed", "SceneNotLoaded", IsMatchLost: false);
        }

        await Task.WhenAny(_exit.Left, _lost.Task);
        return HasLeft ? null : await _lost.Task;
    }

    /// <summary>Ends the player's part in the match. A player who is still alive thereby loses, and waits a moment for the result.</summary>
    public async Task Leave()
    {
        ReportSetup(hasQuit: true);
        _exit.Leave();
        if (GameCore.Enabled && GameCore.IsServer)
        {
            if (GameCore.MatchReferee is { State: MatchState.Running } referee)
            {
                referee.Abandon().Forget();
                await WaitForResult();
            }

            await MatchFactory.StopLocalMatch();
        }
        else if (_client is { } client)
        {
            if (client.IsConnected)
            {
                client.Leave();
                if (Next == null)
                    await WaitForResult();
            }

            client.Stop();
        }

        Analytics.StopRecordingAndSendEvents();
        MatchFactory.EndBenchmark();

        // If the match was started during a ceremony, the ceremony's scene has been closed.
        var scenes = Runtime.Current.Scenes;
        scenes.SetActive(_menus.IsLoaded ? _menus : scenes.All[0]);
    }

    /// <summary>Reports that the player has left voluntarily, and continues to the results.</summary>
    public void ReportExit()
    {
        if (_client != null && _state.HasStarted())
            _reporter.Leave(Result);
    }

    /// <summary>Unloads the match. The next screen has to cover the arena before.</summary>
    public void Unload()
    {
        Runtime.Current.Leaving -= OnLeaving;
        if (GameCore.Enabled)
            Matches.UnloadMatch(GameCore.Instance!.CurrentRuleset.ArenaSceneName);

        Runtime.Current.Remove<MatchExit>();
        MatchCurtain.Raise();
    }

    public void OnSceneChanged(string sceneName) => _arena.TrySetResult(sceneName);

    /// <summary>The match accepts no players any more. A player who wanted to rejoin it returns to the menus.</summary>
    public void OnWaitForNextMatch()
    {
        if (IsReturn)
            _exit.Leave();
        else
            _lost.TrySetResult(new MatchProblem("matchmaking_failed", "MM-MatchFull", IsMatchLost: false));
    }

    public void OnNetworkClientConnect(string address) => _wasReached = true;

    public void OnNetworkClientDisconnect(DisconnectReason reason) => Lose(reason.ToString());

    public void OnNetworkClientError(MatchErrorType error) => Lose(error.ToString());

    public void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer)
    {
        if (!isServer)
            Note(newState);
    }

    public void OnMatchEnded(MatchEndedStruct data, bool isServer)
    {
        // After a reconnect, the server sends the result again.
        if (isServer || Result != null || !_type.ShowsResults())
            return;

        if (_type == MatchType.TutorialMatch)
            FinishLesson(data);

        MeetMates();
        var booked = SummaryScreenModel.Book(_matchId, _type, data, isCounted: wish.Match is { HasResult: true });
        Result = booked with
        {
            Mates = [.. _mates],
            LastMatchGameMode = Mode,
            BeatenBy = booked.HasWon ? "" : _beatenBy,

            // Players who give up early get no gold, which says nothing about the gold of the day.
            IsGoldOfDayWon = booked.IsGoldOfDayWon && !HasLeft,
            SecondsLasted = Math.Min(GameCore.MatchReferee!.SecondsSinceMatchStarted, data.TimeSurvivedInSeconds),
        };
        _reporter.End(Result);
        Remember(data.RankPosition, booked.HasWon);
    }

    public void OnSomeoneDies(SomeoneDiesStruct data) => MeetMates();

    /// <summary>Notes the killer. The message may come before or after the result.</summary>
    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
        if (!data.PlayerDied)
            return;

        _beatenBy = CharacterNames.OfKiller(data);
        if (Result is { } result)
            Result = result with { BeatenBy = _beatenBy };
    }

    /// <summary>Uncovers the arena for a player who rejoins after the death of the own animal.</summary>
    public void OnReconnectAsSpectator(ReconnectAsSpectatorStruct data)
    {
        MatchCurtain.Raise();
        _beatenBy = CharacterNames.OfKiller(data.PlayerDiedDetail);
        OnMatchEnded(data.MatchEnded, isServer: false);
    }

    public void OnMatchFinished(MatchFinishedStruct data)
    {
        _isFinished = true;

        // A player who has left does not see the winners.
        if (!HasLeft)
            _reporter.Finish(data, Result);
    }

    /// <summary>
    /// Whether the error concerns the whole connection, about which the player is told elsewhere. The code has a prefix that names the step.
    /// </summary>
    private static bool IsForAll(RequestException failure)
    {
        var code = failure.Code[(failure.Code.IndexOf('-') + 1)..];
        return code == QuenzaCodes.Banned || MetagameClient.EventOf(code) != null;
    }

    /// <summary>Stores the result of a tutorial match in this program, because no server knows the player yet.</summary>
    private void FinishLesson(MatchEndedStruct data)
    {
        var player = LocalTutorialPlayer.FetchPlayer(Credentials);
        (player.Kills, player.Wins) = (player.Kills + data.Kills, player.Wins + (data.RankPosition == 1 ? 1 : 0));
        LocalTutorialPlayer.SaveLocalPlayer(Credentials, player);
        Account.CompleteTutorialStep().Forget();
    }

    /// <summary>Stores data of the last match for other screens, and the team mates as suggestions for friends.</summary>
    private void Remember(int rank, bool hasWon)
    {
        Caches.PlayerCache.PositionOnLastMatch = rank;
        PlayerPreferences.LastMatchRank = hasWon ? 1 : rank;
        PlayerPreferences.LastMatchId = _matchId;
        if (Mode?.Spec is { } mode)
            Caches.PlayerCache.PositionOnLastMatchFromLast = mode.GetMaxPlayers() + (int)mode.NumberOfGuards - rank + 1;

        if (hasWon)
            PlayerPreferences.RatingPopupWinsCount++;

        // The mode is not marked as new any more once the player has played it.
        if (Caches.TeamCache.ActualGameModeSlot is { } slot)
            Teams.Uncover(slot).Forget();

        if (!_type.IsTeamMatch())
            return;

        var source = _type == MatchType.TeamDeathMatch ? RecommendedPlayerSource.TeamDeathMatch : RecommendedPlayer.FindSource(Mode?.TeamSize ?? 1);
        foreach (var member in Caches.TeamCache.ActualTeam.MembersWithoutMe.Where(member => Caches.FriendsCache.GetFriendById(member.Id) == null && Caches.ClanCache.GetMemberById(member.Id) == null))
            PlayerPreferences.AddRecommendedFriendToList(member.Id, source, Caches.Clock.Now());
    }

    /// <summary>
    /// Handles a lost connection. After the end of a match that is normal: the server closes while players still look at the winners.
    /// </summary>
    private void Lose(string reason)
    {
        // A match that cannot be rejoined is probably over, and needs no message then.
        if (Next == null && IsReturn && _state == MatchState.PreLobby)
        {
            Miss();
            return;
        }

        if (!_state.HasStarted() && wish is { Match: null, IsSecondTry: false } && !_lost.Task.IsCompleted)
            Next ??= wish with { IsSecondTry = true };

        if (_isFinished || HasLeft)
            return;

        // A player who has a result was only watching others, and continues to it.
        if (Result != null)
        {
            _exit.Leave();
            return;
        }

        // Prevents the home screen from asking for a rating after a disconnect, as it does after a victory.
        PlayerPreferences.LastMatchRank = 0;

        // After two matches that never answered, the player would not get back into this one either.
        _lost.TrySetResult(wish.IsSecondTry && !_wasReached
            ? new MatchProblem("match_unreachable", reason, IsMatchLost: false)
            : new MatchProblem("error_disconnect_message", reason, IsMatchLost: true));
    }

    private void Miss()
    {
        IsMissed |= !HasLeft;
        _exit.Leave();
    }

    private static MetagameGameMode? FindMode(MatchWish wish)
    {
        var caches = Runtime.Current.Get<MetagameCacheCollection>();
        var modes = caches.Account.Config.GameModeConfig;
        var group = wish.GameModeSlotsGroup ?? caches.TeamCache.ActualTeamTeamGameModeSlotsGroup();
        if (wish.Match is { } match)
            return modes.GetGameModeSlot(match.GameMode, match.GameModeSlotsGroup)?.GetActiveGameMode(caches.Clock.Now());

        // Matches of the special event use the rules of the solo mode.
        var mode = caches.TeamCache.ActualGameMode;
        return mode == null || mode.Type.IsEventGameMode() || wish.IsPayingEnergy
            ? modes.GetGameModeSlot(GameModeType.Solo.GameModeString(), group)?.GetActiveGameMode(caches.Clock.Now())
            : mode;
    }

    /// <summary>Awaits a task. Returns none if the player gives up first.</summary>
    private async Task<T?> First<T>(Task<T?> task) where T : class
    {
        if (await Task.WhenAny(task, _exit.Left) == task)
            return await task;

        // Observes a later exception, which nobody handles any more.
        task.ContinueWith(static ended => ended.Exception, TaskScheduler.Default).Forget();
        return null;
    }

    /// <returns>The match; none if the player has left before the search began.</returns>
    private async Task<DataMatchInfo?> Find()
    {
        if (wish.Match != null)
            return wish.Match;

        Analytics.Send(new Finding(Region.Id));
        for (var triesLeft = TriesToFind; ; triesLeft--)
        {
            try
            {
                await OfferRoom();

                // The player may have cancelled meanwhile, or the game may have restarted. The server would keep a place for a player who never comes.
                if (HasLeft)
                    return null;

                var match = await Matchmaking.FindMatch(Mode?.Key ?? GameModeType.Solo.GameModeString(), wish.IsPayingEnergy);

                // A player who has just cancelled does not lose the win streak.
                PlayerPreferences.HasPendingWinStreakCalculation &= !HasLeft;
                return match;
            }
            catch (RequestException failure) when (triesLeft > 1 && !HasLeft && failure.Code is NoRoomYet or NoAnswerYet)
            {
                // Tries again: the server has opened a room by now.
            }
            catch (RequestException failure)
            {
                Analytics.Send(new FindingFailed(failure.Code, Region.Id));
                throw;
            }
        }
    }

    /// <summary>If the account server runs in this program, offers to host the match here.</summary>
    private async Task OfferRoom()
    {
        if (Host.Accounts is not { } accounts)
            return;

        GameNetworkServer.RenewMatchId();
        await IRoomRemote.Over(accounts).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = GameNetworkServer.CurrentMatchId } });
    }

    private async Task Enter(DataMatchInfo match)
    {
        _matchId = match.MatchId;
        _reporter.Enter(match.MatchId, GameModeExtensions.GetModeFromString(match.GameMode));
        if (Host.Accounts is { } accounts && match.MatchId == GameNetworkServer.CurrentMatchId)
            await PlayHere(new GameNetworkServer(accounts, new QuenzaRoomRemote()), new GameNetworkClientLocal(Matchmaking.CreatePass(match), match.MatchId), match.GameMode, Matches.FindCountingType(match.GameMode));
        else
            await Join(match);
    }

    /// <summary>Starts a tutorial match. The very first one has a guide, also for players who repeat it.</summary>
    private async Task Learn(GameModeType lesson)
    {
        var isFirst = lesson == GameModeType.Onboarding;
        var isNew = Caches.PlayerCache.TutorialStep == MetagameTutorialStepType.Onboarding;
        await PlayAlone(lesson, !isFirst ? MatchType.TutorialMatch : isNew ? MatchType.TutorialOnboarding : MatchType.LocalTutorialOnboarding);
        if (!GameCore.Enabled || GameCore.MatchReferee is not { State: < MatchState.Finish } referee || Wireframe.CurrentViewController is not GameplayViewController screen)
            return;

        if (isFirst)
            referee.SceneObject.AddComponent<OnboardingProgressionRuler>().Setup(referee, screen, isNew ? () => App?.RestartGame() : null);
        else
            new SceneObject("TutorialContextualTips").AddComponent<TutorialContextualTipRuler>().Setup(screen, GameCore.Instance!.CurrentRuleset.MatchNumber);
    }

    private Task PlayAlone(GameModeType kind, MatchType type)
    {
        var mode = kind.GameModeString();
        _reporter.Enter(_matchId = GameNetworkClientLocal.PracticeId, kind);
        var (server, player) = Host.HostPractice(mode, Caches.InventoryCache.SelectedCharId, Caches.PlayerCache.Name);
        MatchCurtain.Lower(Wireframe, Matches.Progress);
        return PlayHere(server, player, mode, type);
    }

    private async Task PlayHere(GameNetworkServer server, GameNetworkClientLocal client, string mode, MatchType type)
    {
        (_client, _type) = (client, type);
        var holders = await Matches.CreateLocalMatch(server, client, mode, type);
        client.AddObserver(this);
        Follow(holders);
    }

    private async Task Join(DataMatchInfo match)
    {
        var client = GameNetworkClientRemote.To(match, Matchmaking.CreatePass(match));
        var holders = Matches.CreateMultiplayerMatch(client, match.GameMode);
        (_client, _type) = (client, holders.MatchRefereeHolder.MatchType);
        Follow(holders);
        client.AddObserver(this);
        client.Connect();
        if (IsReturn && await Task.WhenAny(_arena.Task, _exit.Left, Knock(client)) != _arena.Task)
        {
            Miss();
            return;
        }

        // A player who rejoins sees no lobby, so a curtain covers the arena until the player's animal is there.
        if (IsReturn)
            MatchCurtain.Lower(Wireframe, Matches.Progress);

        // Loads the arena of the day in advance, while the server is still starting. The server may name another one afterwards.
        // A match that the player rejoins has named its arena already, and may have begun on another day.
        var arena = IsReturn ? await _arena.Task : GameCore.Instance!.CurrentRuleset.ArenaSceneName;
        await Matches.LoadClientScene(arena, holders);
        if (await Task.WhenAny(_arena.Task, _exit.Left, _lost.Task) != _arena.Task)
            return;

        if (await _arena.Task is var named && named != arena)
            await Matches.ReplaceClientScene(arena, named, holders);

        if (!HasLeft && client.IsConnected)
            client.SendSceneLoaded();
    }

    /// <summary>
    /// Ends after the time that a match has for its first answer. The time for connecting, over TCP where UDP is blocked, does not count.
    /// </summary>
    private async Task Knock(GameNetworkClient client)
    {
        for (var waited = 0.0; waited < SecondsToAnswerReturn && !HasLeft && !_lost.Task.IsCompleted;)
        {
            await GameTask.NextFrame();
            if (client.IsConnected)
                waited += Math.Min(Runtime.Current.Time.UnscaledDelta, LongestFrame);
        }
    }

    private void Follow(HolderCollection holders)
    {
        _reporter.Follow(holders, _exit);
        holders.MatchRefereeHolder.AddObserver(this);

        // After a reconnect the match is already running, and no change of its state is reported.
        holders.MatchRefereeHolder.AddStartHandler(() => Note(GameCore.MatchReferee!.State));
    }

    private void Note(MatchState state)
    {
        _state = state;
        Session.HasLostMatch = false;
        if (state == MatchState.Running)
            ReportSetup(hasQuit: false);
    }

    /// <summary>Notes who has come along. A mate who has left the search is still in the party, while a bot plays under that name.</summary>
    private void MeetMates() =>
        _mates.UnionWith(Caches.TeamCache.ActualTeam.MembersWithoutMe.Where(static member => member.OnlineStatus == OnlineStatus.Battle).Select(static member => member.Name));

    private async Task WaitForResult()
    {
        // A match that has not begun has no result. If the player waited for one, the server would close the connection first, which would count as lost.
        for (var waited = 0.0; _client is { IsConnected: true } && waited <= (Result == null && _type.ShowsResults() && _state.HasStarted() ? SecondsToWaitForResult : SecondsToSendFarewell);)
        {
            await GameTask.NextFrame();
            waited += Math.Min(Runtime.Current.Time.UnscaledDelta, LongestFrame);
        }
    }

    /// <summary>Reports a cancelled search when the game is closed.</summary>
    private void OnLeaving()
    {
        if (Runtime.Current.IsQuitting)
            ReportSetup(hasQuit: true);
    }

    /// <summary>Reports once how long the player waited until the match began or the player gave up.</summary>
    private void ReportSetup(bool hasQuit)
    {
        if (!_setup.IsRunning)
            return;

        _setup.Stop();
        Analytics.Send(new SetupDetails(_setup.ElapsedMilliseconds, _state, _matchId, AsyncLoad: true, hasQuit, Runtime.Current.IsFocused));
    }

    [AnalyticsEvent("FindingMatch")]
    private sealed record Finding([property: AnalyticsKey("Locale")] string Locale, bool AsyncLoad = true);

    [AnalyticsEvent("FindingMatchFailed")]
    private sealed record FindingFailed([property: AnalyticsKey("ErrorCode")] string ErrorCode, [property: AnalyticsKey("Locale")] string Locale, bool AsyncLoad = true);

    [AnalyticsEvent("MatchSetupDetails")]
    private sealed record SetupDetails([property: AnalyticsKey("time_ms")] long Time, MatchState MatchState, string MatchId, bool AsyncLoad, bool Quit, bool HasFocus);
}
