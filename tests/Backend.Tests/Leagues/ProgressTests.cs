/*
 * Finishes matches and checks what they do to trophies, leagues, gold, statistics and rankings.
 * The constructor sets the few limits that the expected numbers depend on. Tests feed results in
 * through Finish, then compare either the account, by way of Look, or the answers of IRankings.
 * GiveCat gives a player a character with trophies of its own, which are counted apart from those
 * of the player.
 */
using Game.Account.Leagues;
using Game.Account.Players;
using Protos;

namespace Backend.Tests.Leagues;

public sealed class ProgressTests : ServerTest
{
    private const int Day = 24 * 3600;

    public ProgressTests()
    {
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague(), new ConfigLeague { TrophiesMin = 100 }]);
        // The second limit, 60, is the one that the test of gold below meets in league 2.
        Config.ConfigBattle = new ConfigBattle { ConfigRewards = new ConfigBattleRewards { MaxGoldPerDayByLeague = { 50, 60 } } };
        Config.ConfigPrestige = new ConfigPrestige
        {
            Tiers = { new PrestigeTier { Title = PrestigeTitle.GrandMaster1, ScoreToUnlock = 90, Rewards = { new Reward { Category = RewardCategory.CurrencyBoost, Type = "soft", Amount = 10 } } } },
        };
    }

    [Fact]
    public async Task Places_follow_players_who_win_move_and_leave()
    {
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        foreach (var (player, trophies) in new[] { (ann, 10), (bob, 20), (cid, 30) })
            await Finish(player, new PlayerExitArgs { Char = "cat", ScoreDelta = trophies });

        // A page of one lists the best player alone, but the answer still contains the place of
        // the player who asks, here the third.
        Assert.Equal((3, 3), await FindPlaces());
        // Leaving for FR takes cid out of the ranking of DE but not out of the world, so ann moves
        // up in her country alone. Erasing bob moves her up in both.
        await IPlayers.Over(cid).UpdateLocale(new DefaultArgs { Parameter = "FR" });
        Assert.Equal((3, 2), await FindPlaces());
        await IAccounts.Over(bob).ErasePlayerAccount();
        Assert.Equal((2, 1), await FindPlaces());
        // 10 + 30 = 40 puts ann above the 30 of cid.
        await Finish(ann, new PlayerExitArgs { Char = "cat", ScoreDelta = 30 });
        Assert.Equal((1, 1), await FindPlaces());

        async Task<(int World, int Country)> FindPlaces() => (await FindPlace(""), await FindPlace("DE"));
        async Task<int> FindPlace(string country) => (await IRankings.Over(ann).GetTop(new GetTopArgs { PageSize = 1, Locale = country })).PlayerPosition.Rank;
    }

    /// <summary>More trophies than fit into the message are a mistake in one account, which must not break the ranking for others.</summary>
    [Fact]
    public async Task Rankings_bear_more_trophies_than_their_messages()
    {
        var (ann, bob) = (await Login(league: 1, trophies: uint.MaxValue), await Login(league: 1, trophies: 30));
        (ann, bob) = (await Login(ann.Welcome.Token), await Login(bob.Welcome.Token));
        // uint.MaxValue does not fit into the int of the message, so the score is cut to
        // int.MaxValue and ann keeps her first place.
        foreach (var player in new[] { ann, bob })
            Assert.Equal([int.MaxValue, 30], (await IRankings.Over(player).GetTop(new GetTopArgs { PageSize = 100 })).Ranking.Select(static one => one.Score));
    }

    [Fact]
    public async Task Matches_bring_trophies_and_as_much_gold_as_a_day_allows()
    {
        var ann = await Login();
        await GiveCat(ann, trophies: 95);

        // Sent twice with the same MatchID, the result counts once. 110 trophies are enough for
        // league 2, and 40 gold become 44 with the boost of 10 percent.
        await Finish(ann, new PlayerExitArgs { Char = "cat", ScoreDelta = 110, GoldReceived = 40, RankPosition = 1, MatchID = "first" });
        await Finish(ann, new PlayerExitArgs { Char = "cat", ScoreDelta = 110, GoldReceived = 40, RankPosition = 1, MatchID = "first" });
        Assert.Equal((110u, 2u, 50 + 44), await Look(ann));

        // The daily limit counts gold before the boost: 40 of 60 are used up, so 20 remain, which
        // become 22. The league stays, as 100 trophies just suffice.
        await Finish(ann, new PlayerExitArgs { Char = "cat", ScoreDelta = -10, GoldReceived = 40 });
        Assert.Equal((100u, 2u, 94 + 22), await Look(ann));

        // A new day renews the limit, so that the full 40 count again and bring 44.
        Wait(seconds: Day);
        await Finish(ann, new PlayerExitArgs { Char = "cat", GoldReceived = 40, RankPosition = 2, IsDeathmatch = true });
        Assert.Equal((100u, 2u, 116 + 44), await Look(ann));

        var stats = await ann.Look(static account => account.Get<PlayerStats>().Data);
        // Three matches count, two of them won: the first with place 1, the last with place 2,
        // which is enough in a deathmatch. The lost one between them keeps the streak at 1.
        Assert.Equal((3u, 2u, 1u, 1u), (stats.CharStats["cat"].MatchesPlayed, stats.CharStats["cat"].MatchesWon, stats.WinStreakMax, stats.WinStreakCurrent));
    }

    [Fact]
    public async Task Players_are_ranked_in_the_world_in_their_country_and_with_each_character()
    {
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        await GiveCat(bob, trophies: 5);
        await Finish(ann, new PlayerExitArgs { Char = "bat", ScoreDelta = 20 });
        await Finish(bob, new PlayerExitArgs { Char = "cat", ScoreDelta = 30 });
        await IPlayers.Over(bob).UpdateLocale(new DefaultArgs { Parameter = "FR" });

        var world = await IRankings.Over(ann).GetTop(new GetTopArgs { PageSize = 100 });
        Assert.Equal([(bob.Id, 30, 1), (ann.Id, 20, 2), (cid.Id, 0, 3)], world.Ranking.Select(static player => (player.Id, player.Score, player.Rank)));
        Assert.Equal(new PlayerPositionInRanking { Score = 20, Rank = 2 }, world.PlayerPosition);

        // As bob has moved to FR, the ranking of DE lists ann and gives him rank 0, which means no
        // place.
        var country = await IRankings.Over(bob).GetTop(new GetTopArgs { PageSize = 1, Locale = "DE" });
        Assert.Equal((ann.Id, 0), (Assert.Single(country.Ranking).Id, country.PlayerPosition.Rank));

        // With a character, its own trophies count: 5 + 30 = 35. ann played the bat and "nobody"
        // has no account, so both are missing from the answer.
        var cats = await IRankings.Over(ann).GetMembers(new GetRankingMemberArgs { Char = "cat", MembersIds = { ann.Id, bob.Id, "nobody" } });
        Assert.Equal((bob.Id, 35, 1), (Assert.Single(cats.Ranking).Id, cats.Ranking[0].Score, cats.Ranking[0].Rank));
    }

    /// <summary>
    /// Touch has to follow the change, because the server refuses data that was changed without it.
    /// </summary>
    private static Task GiveCat(TestPlayer player, uint trophies) => player.Change(account =>
    {
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "cat", IsUnlocked = true, Trophies = trophies });
        account.Inventory.Touch();
    });

    private static Task<(uint Trophies, uint League, int Gold)> Look(TestPlayer player) =>
        player.Look(static account => (account.Player.Data.Trophies, account.Player.Data.League, account.Wallet.Gold));
}
