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

/// <summary>The one way into a match, wherever the player comes from, and the way back.</summary>
/// <remarks>When the player's team has found a match, he is taken there.</remarks>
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
    [Dependency] private partial AdOffers Ads { get; }
    [Dependency] private partial IAppDelegate? App { get; }
    [Dependency] private partial Player Credentials { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    private const double SecondsToRead = 3;

    private readonly MetagameTeamCache _team;

    /// <summary>From the wish for a match until the player has left it.</summary>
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

    /// <summary>The game starts anew, and nothing leads anywhere from here.</summary>
    private bool IsOver => _end.Task.IsCompleted;

    /// <summary>Takes the player into a match. Once he has left it, he sees what it has brought; if he does not want to wait any longer, he is in the menus again.</summary>
    /// <param name="wish">What he wants beyond a match of the mode that his team has chosen.</param>
    public void Play(MatchWish? wish = null)
    {
        if (_visit != null)
            return;

        _following = Follow(_visit = new MatchVisit(Teach(wish ?? new MatchWish())));
        _following.Forget();
    }

    /// <summary>Leads from a match, or what follows it, to home.</summary>
    public void GoHome() => GoTo(static menus => menus.GoHome());

    /// <summary>Takes the player out of his match for good, and leads nowhere.</summary>
    /// <returns>Ends when nothing is left of it.</returns>
    public async Task End()
    {
        _end.TrySetResult();
        _visit?.GiveUp();

        // One that has failed is over, too.
        await _following.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
    }

    public void Dispose()
    {
        _team.RemoveObserverCallback(FollowTeam);
        Matchmaking.Moved -= Move;
        Matchmaking.Vanished -= Doubt;
    }

    /// <summary>Leads from a match, or what follows it, to a page of the menus.</summary>
    internal void GoTo(Action<NavigationViewController> go)
    {
        TellOthers().Forget();
        Wireframe.PresentMetagame(static () => new NavigationViewController(), go);
        SpareMemory.ReleaseUnnoticed().Forget();
    }

    /// <summary>Whoever still learns the game plays his next lesson, whatever else he wants.</summary>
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

        if (news is { Code: QuenzaCodes.Ok, MatchInfo: { } match })
        {
            // Whoever wanted to play with him just then is too late.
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
            while (problem != null && visit.Next is { } next && !IsOver)
            {
                var last = visit;
                await last.Leave();
                _visit = visit = new MatchVisit(next);
                Wireframe.PresentGameplay(new MatchmakingViewController(visit));
                last.Unload();
                problem = await visit.Play();
            }

            if (problem != null && !IsOver)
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

            // The account may know more by now than the player was told.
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
            // Whatever went wrong, nobody shall be stuck between the menus and a match.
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

    /// <summary>Some players see an ad after every few matches that they play alone.</summary>
    private async Task ShowAd(SummaryScreenModel result)
    {
        if (!result.MatchType.IsTeamMatch() && Caches.RemoteAbTestCache.ShouldDisplayInterstitialAd() && Caches.AdsCache.ShouldShowInterstitialAd())
            await Ads.Pass();

        Caches.AdsCache.UpdateTotalMatches();
    }

    /// <summary>Ends when the player has read it.</summary>
    private Task Explain(MatchProblem problem) =>
        Screens.Tell("error", problem.TextKey, setup: popup => popup.FinePrint = problem.Code);

    /// <summary>Ends when the player has had time to read why he is out, and the accounts can be reached, which know the way back.</summary>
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
        // Nobody else knows a player who still learns the game.
        if (!Credentials.HasServerAccount)
            return;

        try
        {
            await Team.SetPlayerOnline();
        }
        catch (Exception exception) when (exception is RequestException or OperationCanceledException)
        {
            // The next login says it as well.
        }
    }
}

/// <summary>What a player wants of a match.</summary>
public sealed record MatchWish
{
    /// <summary>It counts for the special event, and costs its energy.</summary>
    public bool IsPayingEnergy { get => field || Match is { IsPayingEnergy: true }; init; }

    /// <summary>The player plays for a level of the saga map.</summary>
    public bool IsFromSagaMap { get; init; }

    /// <summary>Where the schedule of game modes is looked up; by default where the player's is.</summary>
    public string? GameModeSlotsGroup { get; init; }

    /// <summary>The match, if it is known: the player's team has found it, or he never left it.</summary>
    public DataMatchInfo? Match { get; init; }

    /// <summary>The player was in that match before, and may be too late.</summary>
    public bool IsReturn { get; init; }

    /// <summary>The player has lost a match before it began.</summary>
    public bool IsSecondTry { get; init; }

    /// <summary>One of the matches in which players learn the game.</summary>
    public GameModeType? Lesson { get; init; }

    /// <summary>A match against bots that only this program knows of, and that counts for nothing.</summary>
    public GameModeType? Practice { get; init; }

    /// <summary>Nobody is asked for such a match.</summary>
    internal bool IsAlone => Lesson != null || Practice != null;
}

/// <summary>Why a player did not get into a match, or lost it.</summary>
/// <param name="TextKey">What he reads.</param>
/// <param name="Code">What he can tell those who help him.</param>
/// <param name="IsMatchLost">He was in a match, which may go on without him.</param>
internal sealed record MatchProblem(string TextKey, string Code, bool IsMatchLost);
