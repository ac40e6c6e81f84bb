using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>Greets a player who returns after some hours, and points to one thing that is new. It blocks no taps.</summary>
internal sealed partial class MorningNotice(MainMenuController home) : HomeNotice
{
    private const float SecondsToRead = 8;

    [Dependency] private partial Overlayer Overlay { get; }
    [Dependency] private partial BadgeSystem Badges { get; }
    [Dependency] private partial EventSystem Events { get; }

    public override bool IsDue => PlayerPreferences.IsBackAtHome && IsPlayerUnled && !IsCelebrationWaiting && FindNews() != null;

    /// <summary>Whether the game was closed before the player saw a new league or title.</summary>
    private static bool IsCelebrationWaiting => Caches.PlayerCache.HasReachedNewLeague() || Caches.InventoryCache.HasReachedNewPrestigeTitle();

    public override void Show() => Greet(FindNews()!).Forget();

    /// <summary>The news that the player has not heard for longest: some of it, such as the free chest, is there at every return.</summary>
    private Hint? FindNews() => ListNews().MinBy(static news => PlayerPreferences.GetTimeOfGreeting(news.TextKey));

    private IEnumerable<Hint> ListNews()
    {
        var (now, chests) = (Caches.Clock.Now(), Caches.ChestCache);
        if (home.HasBattlePass && Caches.MissionsCache.HasRewardsToCollect)
            yield return new Hint("morning_reward", "pass");

        if (home.HasFreeChest && chests.FreeChest!.IsUnlocked(now))
            yield return new Hint("morning_free_chest", "freeChest");

        if (Badges.GetBadgeNumber(BadgeType.StoreUnseenFreeItems) > 0)
            yield return new Hint("morning_shop", "shop");

        if (chests.MatchChests.FirstOrDefault(chest => chest.IsUnlocked(now)) is { } ready)
            yield return new Hint("morning_chest", $"chest{ready.Slot}");

        if (home.HasBattlePass && Caches.MissionsCache.GetTodayMissions() is { Count: > 0 } missions && missions.All(static mission => mission.Score == 0))
            yield return new Hint("morning_missions", "pass");
    }

    private async Task Greet(Hint news)
    {
        PlayerPreferences.NoteGreeting(news.TextKey);
        using var guide = Overlay.Begin(isReported: false);
        guide.Spare("battle");
        guide.Spare("mode");
        guide.Spare("league");
        guide.Spare("TeamSlot");
        guide.Say(news.TextKey);
        guide.Point(news.Place);
        var (presses, time) = (Events.Presses, Runtime.Current.Time);
        var end = time.UnscaledNow + SecondsToRead;
        await GameTask.Until(() => Events.Presses != presses || !home.IsUncovered || time.UnscaledNow > end);
    }
}
