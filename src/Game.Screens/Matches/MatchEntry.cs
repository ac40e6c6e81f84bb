using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Match.Flow;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Matches;
using Game.Metagame.Teams;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Ads;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Startup;
using Game.Screens.Widgets;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Matches;

/// <summary>Leads the player into a match and back, from any screen.</summary>
/// <remarks>When the player's team has found a match, the player joins it automatically.</remarks>
[Listens]
public sealed partial class MatchEntry : IDisposable
{
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial ViewControllerFactory Factory { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameTeamClient Team { get; }
    [Dependency] private partial MatchmakingClient Matchmaking { get; }
    [Dependency] private partial IMetagameClient Accounts { get; }
    [Dependency] private partial AccountRefresh Truth { get; }
    [Dependency] private partial AdOffers Ads { get; }
    [Dependency] private partial IAppDelegate? App { get; }
    [Dependency] private partial Player Credentials { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    private const double SecondsToRead = 3;

    private readonly MetagameTeamCache _team;

    /// <summary>The running match, from the search until the player has left it.</summary>
    private MatchVisit? _visit;

    private readonly TaskCompletionSource _end = new();
    private Task _following = Task.CompletedTask;

    public MatchEntry()
    {
        _team = Caches.TeamCache;
        _team.AddCacheObserverCallback(FollowTeam);
        Matchmaking.Moved += Move;
        Matchmaking.Vanished += Doubt;
    }

    /// <summary>Whether the game is being restarted, so that no further screen may be opened.</summary>
    private bool IsOver => _end.Task.IsCompleted;

    /// <summary>Takes the player into a match, and afterwards to its results. A player who cancels the search returns to the menus.</summary>
    /// <param name="wish">Settings that differ from a match in the mode of the player's team.</param>
    public void Play(MatchWish? wish = null)
    {
        if (_visit != null)
            return;

        _following = Follow(_visit = new MatchVisit(Teach(wish ?? new MatchWish())));
        _following.Forget();
    }

    /// <summary>Leads from a match or its results to the home screen.</summary>
    public void GoHome() => GoTo(static menus => menus.GoHome());

    /// <summary>Ends the player's match for good, without opening another screen.</summary>
    /// <returns>Ends when the match is unloaded.</returns>
    public async Task End()
    {
        _end.TrySetResult();
        _visit?.GiveUp();

        // A failed match has ended, too.
        await _following.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
    }

    public void Dispose()
    {
        _team.RemoveObserverCallback(FollowTeam);
        Matchmaking.Moved -= Move;
        Matchmaking.Vanished -= Doubt;
    }

    /// <summary>Leads from a match or its results to a page of the menus.</summary>
    internal void GoTo(Action<NavigationViewController> go)
    {
        TellOthers().Forget();
        Wireframe.PresentMetagame(static () => new NavigationViewController(), go);
        SpareMemory.ReleaseUnnoticed().Forget();
    }

    /// <summary>During the tutorial, replaces any wish by the next lesson.</summary>
    private MatchWish Teach(MatchWish wish) =>
        wish.IsAlone ? wish
        : wish.Match == null && Caches.TeamCache.ActualGameMode?.Type == GameModeType.Train ? new MatchWish { Practice = GameModeType.Train }
        : Caches.PlayerCache.TutorialStep is { IsOnBotMatchTutorialStep: true } step ? new MatchWish { Lesson = GameModeExtensions.GetModeFromBotMatch(step.TutorialBotMatchNumber) }
        : wish;

    private void FollowTeam(MetagameTeamCache team)
    {
        if (!team.HasMatchInfo || team.ConsumeMatchInfo() is not { } news)
            return;

        if (news.Code == QuenzaCodes.PreconditionFailed)
            _visit?.CallOff();
        else if (news.Code == QuenzaCodes.NotFound && _visit == null)
            Wireframe.ShowMessage("matchmaking_no_room", ToastMessageType.Warning);
        else if (news.Code == QuenzaCodes.NotFound)
            Doubt();

        if (news is { Code: QuenzaCodes.Ok, MatchInfo: { } match })
        {
            // The player is not available for an open invitation any more.
            _team.SetTeamUpInvitationConsumed();
            Move(match);
            Play(new MatchWish { Match = match });
        }
    }

    private void Doubt() => _visit?.Doubt();

    private void Move(DataMatchInfo match) => _visit?.Move(match);

    private async Task Follow(MatchVisit visit)
    {
        try
        {
            Wireframe.PresentGameplay(new MatchmakingViewController(visit));
            var problem = await visit.Play();

            // The match may go on at another device. A new search would end it there.
            while (problem != null && visit.Next is { } next && !IsOver && !Session.IsAccountUsedElsewhere)
            {
                var last = visit;
                await last.Leave();
                _visit = visit = new MatchVisit(next);
                Wireframe.PresentGameplay(new MatchmakingViewController(visit));
                last.Unload();
                problem = await visit.Play();
            }

            // Where the accounts cannot be reached either, the line is bad again, and the match may still go on.
            if (visit.IsMissed && !await Accounts.IsReachable())
                problem = new MatchProblem("error_disconnect_message", "NoWayBack", IsMatchLost: true);

            // If another device has taken over the match, the player reads that after the restart.
            if (problem != null && !IsOver && !(problem.IsMatchLost && App != null && Session.IsAccountUsedElsewhere))
                await Task.WhenAny(Explain(problem), _end.Task, problem.IsMatchLost && App != null ? FindWayBack() : _end.Task);

            await visit.Leave();
            if (IsOver)
                return;

            if (problem == null)
                visit.ReportExit();

            if (problem is { IsMatchLost: true } && App != null)
            {
                visit.Unload();
                Session.HasLostMatch = true;
                App.RestartGame();
                return;
            }

            if (visit.IsUnsure)
                Truth.Fetch().Forget();

            // The home screen shows the result, since the account may be more up to date than the client's messages.
            if (problem != null || visit.Result is not { } result)
            {
                GoHome();
                if (visit.IsCalledOff)
                    Wireframe.ShowMessage("team_search_ended", ToastMessageType.Warning);

                return;
            }

            await Task.WhenAny(ShowAd(result), _end.Task);
            if (IsOver)
                return;

            var summary = result with { Overview = visit.Overview };
            Wireframe.PresentGameplay(EventSummaryScreenViewController.IsDue(summary) ? Factory.Create<EventSummaryScreenViewController>(summary) : Factory.Create<SummaryScreenViewController>(summary));
        }
        catch (Exception exception)
        {
            // After any error, the player returns to the menus.
            Log.Exception(exception);
            if (!IsOver)
                GoHome();
        }
        finally
        {
            _visit = null;
            visit.Unload();
        }
    }

    /// <summary>Shows an ad to some players after every few matches without a team.</summary>
    private async Task ShowAd(SummaryScreenModel result)
    {
        if (!result.MatchType.IsTeamMatch() && Caches.RemoteAbTestCache.ShouldDisplayInterstitialAd() && Caches.AdsCache.ShouldShowInterstitialAd())
            await Ads.Pass();

        Caches.AdsCache.UpdateTotalMatches();
    }

    /// <summary>Shows the problem. Ends when the player has closed the message.</summary>
    private Task Explain(MatchProblem problem)
    {
        // The match will not appear any more, and its loading screen would cover the message for ever.
        MatchCurtain.Raise();
        return Screens.Tell("error", problem.TextKey, setup: popup => popup.FinePrint = problem.Code);
    }

    /// <summary>Ends when the player has had time to read the message, and the account server, which knows the way back, can be reached.</summary>
    private async Task FindWayBack()
    {
        do
        {
            await GameTask.Delay(SecondsToRead, Clock.Unscaled);
        }
        while (!IsOver && !await Accounts.IsReachable());
    }

    private async Task TellOthers()
    {
        // Only this program knows a player in the tutorial.
        if (!Credentials.HasServerAccount)
            return;

        try
        {
            await Team.SetPlayerOnline();
        }
        catch (Exception exception) when (exception is RequestException or OperationCanceledException)
        {
            // The next login reports the same.
        }
    }
}

/// <summary>The kind of match that a player wants to join.</summary>
public sealed record MatchWish
{
    /// <summary>Whether the match counts for the special event, and costs energy.</summary>
    public bool IsPayingEnergy { get => field || Match is { IsPayingEnergy: true }; init; }

    /// <summary>Whether the player started from a level of the saga map.</summary>
    public bool IsFromSagaMap { get; init; }

    /// <summary>The schedule in which the game mode is looked up; by default that of the player's team.</summary>
    public string? GameModeSlotsGroup { get; init; }

    /// <summary>The match, if it is already known: the player's team has found it, or the player rejoins it.</summary>
    public DataMatchInfo? Match { get; init; }

    /// <summary>Whether the player rejoins the match, which may be over by now.</summary>
    public bool IsReturn { get; init; }

    /// <summary>Whether the player's last match was lost before it began, and this is the replacement.</summary>
    public bool IsSecondTry { get; init; }

    /// <summary>The mode of a tutorial match.</summary>
    public GameModeType? Lesson { get; init; }

    /// <summary>The mode of a practice match against bots, which only this program knows and which does not count.</summary>
    public GameModeType? Practice { get; init; }

    /// <summary>Whether the match runs without matchmaking.</summary>
    internal bool IsAlone => Lesson != null || Practice != null;
}

/// <summary>The reason why a player did not get into a match, or lost it.</summary>
/// <param name="TextKey">The message for the player.</param>
/// <param name="Code">A code that the player can report to support.</param>
/// <param name="IsMatchLost">Whether the player was in a match, which may go on without them.</param>
internal sealed record MatchProblem(string TextKey, string Code, bool IsMatchLost);
