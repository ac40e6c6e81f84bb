/*
 * Checks the weekly season change for a player who is connected when it comes and for one who logs
 * in afterwards. The constructor lets season 1 begin at the clock's present time, before the first
 * login starts the server, and the test then waits one week. Ann gets her reset by request, Bob
 * with the answer to his login.
 */
using Game.Account.Seasons;
using Protos;

namespace Backend.Tests.Seasons;

public sealed class SeasonTests : ServerTest
{
    private const int Week = 7 * 24 * 3600;

    public SeasonTests() => Config.ConfigSeason = new ConfigSeason { FirstSeasonTimestamp = (ulong)Now, SeasonDurationSeconds = Week, TrophyResetThreshold = 500 };

    [Fact]
    public async Task A_season_ends_for_those_who_play_and_for_those_who_come_later()
    {
        var (ann, bob) = (await Login(), await Login());
        await GiveCat(ann);
        await GiveCat(bob);
        await ISeasons.Over(ann).ProcessSeasonResetAsync(new DefaultArgs());
        Assert.Empty(await ann.Hear(ISeasons.Reset));

        Wait(seconds: Week);
        await ISeasons.Over(ann).ProcessSeasonResetAsync(new DefaultArgs());
        // Asking twice in one season must bring only one message.
        await ISeasons.Over(ann).ProcessSeasonResetAsync(new DefaultArgs());
        var news = Assert.Single(await ann.Hear(ISeasons.Reset));
        // 800 trophies lie above the threshold of 500, so the score falls to 500 and 800 stays as
        // the previous score.
        Assert.Equal((2, 1, 500, 800), (news.Player.Season, news.Player.SeasonSeen, news.Chars[0].Score, news.Chars[0].SeasonPreviousScore));

        var again = (await Login(bob.Welcome.Token)).Welcome;
        Assert.Equal((2u, 1u, 500u), (again.DataSeason.CurrentSeasonId, again.DataSeason.LastAcknowledgedSeason, again.DataInventory.Characters[0].Trophies));

        await ISeasons.Over(ann).UpdateSeasonSeen(new DefaultArgs());
        Assert.Equal(2u, await ann.Look(static account => account.Season.Data.LastAcknowledgedSeason));
    }

    private static Task GiveCat(TestPlayer player) => player.Change(static account =>
    {
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "cat", IsUnlocked = true, Trophies = 800 });
        account.Inventory.Touch();
    });
}
