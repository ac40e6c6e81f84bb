using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.Screens.Matches;

/// <summary>Counts the victories that follow on each other.</summary>
internal sealed partial class WinStreak
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>Takes the last match into account, unless that has happened. Whoever comes home from one that he did not see end has lost it.</summary>
    public void Count(bool hasWon)
    {
        if (!PlayerPreferences.HasPendingWinStreakCalculation)
            return;

        PlayerPreferences.HasPendingWinStreakCalculation = false;
        var charId = Caches.InventoryCache.SelectedCharId;
        if (hasWon)
        {
            Analytics.Send(new WonAgain(PlayerPreferences.IncrementGlobalWinStreak(), PlayerPreferences.IncrementCharacterWinStreak(charId), charId));
            return;
        }

        PlayerPreferences.ResetGlobalWinStreak();
        PlayerPreferences.ResetCharacterWinStreak(charId);
    }

    [AnalyticsEvent("WinStreak")]
    private sealed record WonAgain(int GlobalStreak, int CharStreak, [property: AnalyticsKey("charID")] string CharId);
}
