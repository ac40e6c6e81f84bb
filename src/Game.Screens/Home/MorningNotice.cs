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

    public override bool IsDue => PlayerPreferences.IsBackAtHome && IsPlayerUnled && FindNews() != null;

    public override void Show() => Greet(FindNews()!).Forget();

    private Hint? FindNews()
    {
        var (now, chests) = (Caches.Clock.Now(), Caches.ChestCache);
        return home.HasBattlePass && Caches.MissionsCache.HasRewardsToCollect ? new Hint("morning_reward", "pass")
            : home.HasFreeChest && chests.FreeChest!.IsUnlocked(now) ? new Hint("morning_free_chest", "freeChest")
            : Badges.GetBadgeNumber(BadgeType.StoreUnseenFreeItems) > 0 ? new Hint("morning_shop", "shop")
            : chests.MatchChests.FirstOrDefault(chest => chest.IsUnlocked(now)) is { } ready ? new Hint("morning_chest", $"chest{ready.Slot}")
            : home.HasBattlePass && Caches.MissionsCache.GetTodayMissions().Count > 0 ? new Hint("morning_missions", "pass")
            : null;
    }

    private async Task Greet(Hint news)
    {
        using var guide = Overlay.Begin(isReported: false);
        guide.Spare("battle");
        guide.Spare("mode");
        guide.Say(news.TextKey);
        guide.Point(news.Place);
        var (presses, time) = (Events.Presses, Runtime.Current.Time);
        var end = time.UnscaledNow + SecondsToRead;
        await GameTask.Until(() => Events.Presses != presses || !home.IsUncovered || time.UnscaledNow > end);
    }
}
