using System.Globalization;
using Game.Metagame.Rewards;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Matches;

/// <summary>Applies the result of a match to the client's copy of the account, by the same rules as the server.</summary>
public sealed partial class MatchProgress
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial GameAnalytics Reports { get; }

    /// <param name="match">The result, as the server receives it too.</param>
    /// <param name="chest">The type of the chest won; null without one.</param>
    /// <param name="secondsToOpenChest">The time to unlock the chest; -1 for the default.</param>
    /// <param name="gemsSpent">The gems that the player has spent during the match.</param>
    public void Finish(PlayerExitArgs match, string? chest = null, int secondsToOpenChest = -1, int gemsSpent = 0)
    {
        using var _ = Caches.Account.Hold();

        // Add the chest before the trophies, because it belongs to the league in which the match began.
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
