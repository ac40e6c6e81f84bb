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

/// <summary>The player's own road with all leagues.</summary>
[Screen]
public sealed partial class TrophyRoadViewController() : RoadController<TrophyRoadView>("trophy_road", "TrophyRoadCollectButton")
{
    private const float SecondsOfOverview = 4;

    /// <summary>So much of the road is shown to those who have never been here.</summary>
    private const float ShareOfOverview = 1 / 3f;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial IMenuHints Hints { get; }

    /// <summary>The player is here for the first time, and something waits for him.</summary>
    private bool _isNew;

    /// <summary>The player has seen everything that moves here by itself.</summary>
    private bool _isIntroduced;

    /// <summary>The league in the middle of the screen.</summary>
    private int _here = -1;

    [Bind] public PlayerRoad Road { get; } = new();

    /// <summary>The lands that can be seen now or soon.</summary>
    [Bind] public partial IReadOnlyList<RoadLeague> Lands { get; private set; } = [];

    /// <summary>The friends who are there.</summary>
    [Bind]
    public IReadOnlyList<RoadFriend> Friends =>
        Lands.Count > 0 ? [.. RoadFriend.On(Road, static friend => friend.Score).Where(friend => friend.Place >= Lands[0].Begin && friend.Place < Lands[^1].End)] : [];

    /// <summary>Whose trophies are the player's.</summary>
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

    /// <summary>Lets the player run as far as his last trophies have brought him, and then shows what waits.</summary>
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

    /// <summary>Shows a new player how he gets what waits for him here.</summary>
    internal void Introduce()
    {
        _isIntroduced = ViewInstance.Exists();
        if (_isIntroduced)
            Hints.TriggerTutorial(ConditionalTutorialType.PresentTrophyRoad);
    }

    /// <summary>What waits for the player, once he has seen how he has come there.</summary>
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
    /// <summary>Where a step is shown, if it is near.</summary>
    public RoadStepView? Find(RoadStep step) => GetComponentsInChildren<RoadStepView>().FirstOrDefault(shown => shown.Step == step);
}
