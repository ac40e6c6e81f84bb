using Engine.Ui;
using Game.Account;
using Game.Account.Tutorials;
using Game.Metagame.Players;
using Game.Metagame.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Characters;
using Game.Screens.Leagues;
using Game.Screens.Navigation;
using Game.Screens.Startup;

namespace Game.Screens.TrophyRoad;

/// <summary>The player's own trophy road with all leagues.</summary>
[Screen]
public sealed partial class TrophyRoadViewController() : RoadController<TrophyRoadView>("trophy_road", "TrophyRoadCollectButton")
{
    private const float SecondsOfOverview = 4;

    /// <summary>Share of the road at which the first visit begins, before the view moves to the player.</summary>
    private const float ShareOfOverview = 1 / 3f;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IMenuHints Hints { get; }

    /// <summary>Whether it is the player's first visit, and there is a reward to claim.</summary>
    private bool _isNew;

    /// <summary>Whether the opening animations are over.</summary>
    private bool _isIntroduced;

    /// <summary>The league in the middle of the screen.</summary>
    private int _here = -1;

    [Bind] public PlayerRoad Road { get; } = new();

    /// <summary>The leagues whose landscapes are visible, or will be soon.</summary>
    [Bind] public partial IReadOnlyList<RoadLeague> Lands { get; private set; } = [];

    /// <summary>The friends in these leagues.</summary>
    [Bind]
    public IReadOnlyList<RoadFriend> Friends =>
        Lands.Count > 0 ? [.. RoadFriend.On(Road, static friend => friend.Score).Where(friend => friend.Place >= Lands[0].Begin && friend.Place < Lands[^1].End)] : [];

    /// <summary>The player's animals, those with the most trophies first.</summary>
    [Bind] public IReadOnlyList<ShownCharacter> BestAnimals => [.. Caches.InventoryCache.GetUnlockedCharacters().OrderByDescending(static animal => animal.Trophies).Select(static animal => new ShownCharacter(animal.Id))];

    protected override Road ShownRoad => Road;

    protected override float FirstSight => _isNew ? Road.End * ShareOfOverview : base.FirstSight;

    protected override void Present()
    {
        base.Present();
        var player = Caches.PlayerCache;
        (_isNew, _isIntroduced) = (Caches.ShouldPresentTrophyRoad, false);
        Road.Hold(_isNew ? player.Trophies - PlayerPreferences.LastTrophiesSeenOnTrophyRoad : player.LastTrophiesDelta, PlayerPreferences.LastSeasonMaxTrophiesSeenOnTrophyRoad);
        (PlayerPreferences.LastTrophiesSeenOnTrophyRoad, PlayerPreferences.LastSeasonMaxTrophiesSeenOnTrophyRoad) = (player.Trophies, player.SeasonMaxTrophies);
        Analytics.Send(new Chosen(Name(PlayerPreferences.CharacterFirst), Name(PlayerPreferences.CharacterSecond), Name(PlayerPreferences.CharacterThird)));
        this.ReportShow($"{player.HasRewardToCollect}");
        GoTo((int)Road.Place);

        static string? Name(string animal) => animal.Length > 0 ? animal : null;
    }

    protected override void Dismiss()
    {
        this.ReportExit($"{Caches.PlayerCache.HasRewardToCollect}");
        base.Dismiss();
    }

    /// <summary>Lets the player's figure run to its new place, and then scrolls to the next reward.</summary>
    internal async Task CountTrophies()
    {
        using var block = _isNew ? InputBlock.OutsideMatches() : InputBlock.None();
        if (_isNew)
        {
            ViewInstance.LookAt(Road.Place, SecondsOfOverview, Ease.InOutCubic);
            await GameTask.Delay(SecondsOfOverview);
            if (!ViewInstance.Exists())
                return;
        }

        Caches.PlayerCache.MarkTrophyRoadTrophiesIncrementAnimationPlayed();
        if (!Road.Runner.IsHeld)
            return;

        await ViewInstance.Follow(Road.Runner);
        if (ViewInstance.Exists())
            ViewInstance.LookAt(Road.Goal);
    }

    /// <summary>Starts the tutorial that shows a new player how to claim a reward.</summary>
    internal void Introduce()
    {
        _isIntroduced = ViewInstance.Exists();
        if (_isIntroduced)
            Hints.TriggerTutorial(ConditionalTutorialType.PresentTrophyRoad);
    }

    /// <summary>Returns the step with a reward to claim; null before the opening animations are over.</summary>
    internal RectTransform? FindFirstReward() => _isIntroduced && Road.Next is { } next && ViewInstance.Find(next) is var step && step.Exists() ? step.RectTransform : null;

    protected override void ReportCollection(RoadStep step)
    {
        var item = Road.ItemOf(step);
        Analytics.Send(new Collected($"{item.League}", $"{item.Trophies}", item.NewCharId.Length > 0 ? item.NewCharId : "none"));
    }

    [Handler]
    private void GoTo(int step)
    {
        var here = Road.Leagues.Count - 1;
        while (here > 0 && Road.Leagues[here].Begin > step)
            here--;

        if (here == _here)
            return;

        _here = here;
        Lands = [.. Road.Leagues.Skip(here - 1).Take(here == 0 ? 2 : 3)];

        // Those that a quick swipe reaches next.
        Road.Leagues.ElementAtOrDefault(here - 2)?.Prepare().Forget();
        Road.Leagues.ElementAtOrDefault(here + 2)?.Prepare().Forget();
    }

    [Handler] private void ExplainLeague(RoadLeague league) => Screens.Open<TrophyRoadLeagueInfoPopupViewController>(new LeagueQuestion(league.Number)).Forget();

    [Handler] private void ExplainTrophies() => Screens.Open<TrophyRoadLeagueProgressionPopupViewController>().Forget();

    [Sample] private static void Sample(PlayerAccount account) => RoadSamples.Furnish(account);

    [AnalyticsEvent("ChosedCharactersTrophyRoad")]
    private sealed record Chosen(string? First, string? Second, string? Third);

    [AnalyticsEvent("CollectButtonTrophyRoad")]
    private sealed record Collected(string League, string Trophies, string NewChar);
}

public sealed partial class TrophyRoadView : RoadView
{
    /// <summary>Returns the view of a step; null if it is out of sight.</summary>
    public RoadStepView? Find(RoadStep step) => GetComponentsInChildren<RoadStepView>().FirstOrDefault(shown => shown.Step == step);
}
