using System.Globalization;
using Game.Match.Flow;
using Game.Metagame.Rewards;
using Game.Platform.Reporting;

namespace Game.Metagame.Matches;

/// <summary>Brings the player's account to where the server has it after a match, without asking.</summary>
public sealed partial class MatchProgress
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial GameAnalytics Reports { get; }

    /// <param name="charId">The character that the player has played.</param>
    public void Finish(MatchEndedStruct match, string charId)
    {
        using var _ = Caches.Account.Hold();

        // The chest is of the league in which the match began. Who has no room for one is told of it all the same.
        Caches.ChestCache.AddMatchChestUnits(match.ChestUnitsGained);
        if (match.WonChest && Caches.ChestCache.HasEmptyChestSlot)
        {
            Caches.ChestCache.AddMatchChest(match.Chest!, Caches.PlayerCache.League, match.ChestSecondsToOpenOverride);
            var seconds = Caches.ChestCache.MatchChests.First(static chest => chest.IsNew).TotalSecondsToOpen;
            Reports.Send(new ChestWon("chest_" + match.Chest, Caches.PlayerCache.League, Caches.ChestCache.SlotsWithChests, seconds.ToString(CultureInfo.InvariantCulture)));
        }

        Rewards.Book(() => Caches.PlayerCache.Wallet.SpendGems(match.GemsSpent));
        Caches.MissionsCache.UpdateGameplayMissions(match, charId);
        Caches.LiveOpsEventsCache.UpdateGameplayTasks(match, charId);
        Caches.BattlePassRoadCache.IncreaseBattlePassPointsWithKills(match.Kills);
        var gold = Caches.PlayerCache.FinishMatch(match.TrophiesDelta, match.Gold, match.IsPayingEnergy);
        Rewards.ReportWallet(gold: gold);
    }

    [AnalyticsEvent("WinChest")]
    private sealed record ChestWon(string ChestName, int League, int NumberOfFullSlots, string TimeToOpen);
}
