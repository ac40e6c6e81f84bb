using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.Screens.Matches;

/// <summary>Counts consecutive victories.</summary>
internal sealed partial class WinStreak
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>Counts the last match, unless it was counted before. A match that the player left before its end counts as lost.</summary>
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
