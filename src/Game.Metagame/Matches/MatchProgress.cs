using System.Globalization;
using Game.Metagame.Rewards;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Matches;

/// <summary>Brings the player's account to where the server has it after a match, without asking.</summary>
public sealed partial class MatchProgress
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial GameAnalytics Reports { get; }

    /// <param name="match">What the server hears of the match as well.</param>
    /// <param name="chest">The kind of the chest won; none without one.</param>
    /// <param name="secondsToOpenChest">-1 for the usual time.</param>
    /// <param name="gemsSpent">What the player has paid for during the match.</param>
    public void Finish(PlayerExitArgs match, string? chest = null, int secondsToOpenChest = -1, int gemsSpent = 0)
    {
        using var _ = Caches.Account.Hold();

        // The chest is of the league in which the match began. Who has no room for one is told of it all the same.
        Caches.ChestCache.AddMatchChestUnits(match.ChestUnits);
        if (chest != null && Caches.ChestCache.HasEmptyChestSlot)
        {
            Caches.ChestCache.AddMatchChest(chest, Caches.PlayerCache.League, secondsToOpenChest);
            var seconds = Caches.ChestCache.MatchChests.First(static won => won.IsNew).TotalSecondsToOpen;
            Reports.Send(new ChestWon("chest_" + chest, Caches.PlayerCache.League, Caches.ChestCache.SlotsWithChests, seconds.ToString(CultureInfo.InvariantCulture)));
        }

        Rewards.Book(() => Caches.PlayerCache.Wallet.SpendGems(gemsSpent));
        Caches.MissionsCache.UpdateGameplayMissions(match);
        Caches.LiveOpsEventsCache.UpdateGameplayTasks(match);
        Caches.BattlePassRoadCache.IncreaseBattlePassPointsWithKills(match.Kills.Count);
        var gold = Caches.PlayerCache.FinishMatch(match.ScoreDelta, match.GoldReceived, match.IsPayingEnergy);
        Rewards.ReportWallet(gold: gold);
    }

    [AnalyticsEvent("WinChest")]
    private sealed record ChestWon(string ChestName, int League, int NumberOfFullSlots, string TimeToOpen);
}
