/*
 * Waits until a newcomer has left the free home screen alone for a while, then points a hand at
 * the most useful element. The constructor starts one endless loop, which alternates between
 * waiting for hesitation and showing the hand. Both waits poll the same two questions: whether the
 * screen is free, and what is worth pointing at. Disposing cancels the loop.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Tutorials;

namespace Game.Screens.Home;

/// <summary>A hand that points out a useful action to a newcomer who hesitates on the home screen. It blocks no taps.</summary>
internal sealed partial class HomePointer : IDisposable
{
    private const float SecondsToHesitate = 3;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial HomeCalls Calls { get; }
    [Dependency] private partial Overlayer Overlay { get; }
    [Dependency] private partial IMenuHints Hints { get; }
    [Dependency] private partial EventSystem Events { get; }

    private readonly MainMenuController _home;
    private readonly CancellationTokenSource _end = new();

    public HomePointer(MainMenuController home)
    {
        _home = home;
        if (Calls.IsHomeNew)
            Watch().Forget();
    }

    public void Dispose()
    {
        _end.Cancel();
        _end.Dispose();
    }

    private async Task Watch()
    {
        // The token is copied once, because asking the source for it after Dispose would throw.
        var (end, time) = (_end.Token, Runtime.Current.Time);
        while (!end.IsCancellationRequested)
        {
            // A tap, a notice or a guide starts the waiting time again.
            var (presses, since) = (Events.Presses, time.UnscaledNow);
            await GameTask.Until(
                () =>
                {
                    // While the screen is busy, the start moves along with each check. After a
                    // last tap at 10 s, the hand comes after 13 s at the earliest.
                    if (!IsFree || Events.Presses != presses)
                        (presses, since) = (Events.Presses, time.UnscaledNow);

                    return time.UnscaledNow > since + SecondsToHesitate && FindNext() != null;
                },
                end);

            var next = FindNext()!;
            using var guide = Overlay.Begin(isReported: false);
            guide.Point(next);
            // The guide lives until the end of this pass, so the hand is gone before the next wait
            // begins.
            await GameTask.Until(() => !IsFree || Events.Presses != presses || FindNext() != next, end);
        }
    }

    /// <summary>
    /// IsUncovered comes first, as it also checks that the view exists, which League needs.
    /// </summary>
    private bool IsFree => _home.IsUncovered && !Caches.TeamCache.IsPlayerBound && !Overlay.IsLeading && !Overlay.IsSpeaking && !Hints.HasOngoingTutorial && !_home.League.IsCelebrating;

    /// <summary>The id of the element to point at.</summary>
    private string? FindNext()
    {
        var (now, chests) = (Caches.Clock.Now(), Caches.ChestCache.MatchChests);
        // The first match wins: with chest 2 unlocked and a prize waiting, the result is "chest2".
        return chests.FirstOrDefault(chest => chest.IsUnlocked(now)) is { } ready ? $"chest{ready.Slot}"
            : _home.League.Prize.Exists() ? "prize"
            : chests.FirstOrDefault(chest => Caches.ChestCache.CanUnlockMatchChest(chest.Slot)) is { } locked ? $"chest{locked.Slot}"
            : _home.HasFreeChest && Caches.ChestCache.FreeChest!.IsUnlocked(now) ? "freeChest"
            : _home.HasBattlePass && (Caches.MissionsCache.HasRewardsToCollect || Caches.BattlePassRoadCache.HasRewardsToCollect()) ? "pass"
            : UpgradeRules.CanBuyAnything(Caches.Account, Caches.InventoryCache.SelectedCharId, now) ? "grow"
            : _home.AnimalNews > 0 ? "animals"
            : null;
    }
}
