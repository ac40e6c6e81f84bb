using Game.Metagame;
using Game.Metagame.Seasons;

namespace Thicket.Tests;

/// <summary>The player's game keeps running from one season to the next.</summary>
public sealed class SeasonRoadTests : AccountsTest
{
    [Fact]
    public void A_season_ends_for_a_player_who_has_yet_to_say_that_he_saw_the_last_one_end()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var current = ann.Account.Season.Data.CurrentSeasonId;
        Assert.True(current > 1);
        using (ann.Runtime.Enter())
        {
            var season = ann.Runtime.Get<MetagameCacheCollection>().SeasonCache;
            ChangeUnheard(ann, account => SetBack(account.Season.Data, account.Season.Touch));
            SetBack(ann.Account.Season.Data, ann.Account.Season.Touch);
            Assert.True(season is { SeasonEnds: true, WasReset: true });
        }

        ann.Until(() => ann.Account.Season.Data.CurrentSeasonId == current);
        Assert.Equal(current - 2, ann.Account.Season.Data.LastAcknowledgedSeason);

        // Sets the last season as the current one. The player has not confirmed the end of the season before it.
        void SetBack(Protos.DataSeason season, Action touch)
        {
            (season.CurrentSeasonId, season.LastAcknowledgedSeason, season.CurrentSeasonEndsAt) = (current - 1, current - 2, 1);
            touch();
        }
    }
}
