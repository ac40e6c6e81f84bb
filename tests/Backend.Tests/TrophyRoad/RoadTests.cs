/*
 * Checks how the trophy road pays out, by claims that a logged-in player sends to a test server.
 * The constructor sets up one short road for the account and another for characters. A test writes
 * trophies straight into the stored account, then calls Claim or Refuse, which send the same
 * request and differ in the outcome they expect. The server remembers which steps are paid, so the
 * order of the claims decides what comes next.
 */
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Protos;

namespace Backend.Tests.TrophyRoad;

public sealed class RoadTests : ServerTest
{
    public RoadTests() => Config.ConfigTrophyRoad = new ConfigTrophyRoad
    {
        Roads = { ["group_a"] = new ConfigTrophyRoadSteps { Steps = { Step(10, RewardCategory.Currency, "hard", 5), Step(20, RewardCategory.Character, "locked", 1), Step(90, RewardCategory.Currency, "soft", 5) } } },
        CharSteps = { Step(30, RewardCategory.Sticker, "mastery_sticker", 3), Step(50, RewardCategory.Character, "unlocked", 4) },
    };

    [Fact]
    public async Task Rewards_are_paid_one_after_the_other_up_to_the_seasons_best()
    {
        var ann = await Login();
        // The current 5 trophies reach no step. Only the season's best of 60 opens those at 10 and
        // 20, and the one at 90 stays closed.
        await Change(ann, static account => (account.Player.Data.Trophies, account.Player.Data.SeasonMaxTrophies) = (5, 60));

        Assert.Equal("hard", (await Claim(ann)).Type);
        // A refused choice must not use up the step, since the next claim still gets its character
        // from it.
        await Refuse(ann, "lion");
        Assert.Equal("gorilla", (await Claim(ann, "gorilla")).Type);
        await Refuse(ann);

        Assert.Equal((45, "gorilla"), await ann.Look(static account => (account.Wallet.Gems, Assert.Single(account.Inventory.Data.Characters).Id)));
    }

    [Fact]
    public async Task The_road_brings_somebody_new_whomever_luck_has_brought_before()
    {
        Config.ConfigChars.Clear();
        Config.ConfigChars.Add(new[] { "gorilla", "cat", "buffalo", "emu", "owl" }.Select(static id => new ConfigCharacter { Id = id, LeagueA = 0, LeagueB = id == "emu" ? 1u : 0 }));
        Config.ConfigLeagues.Clear();
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague { TrophiesMin = 1000 }]);
        Config.ConfigTrophyRoad.Roads["group_b"] = Config.ConfigTrophyRoad.Roads["group_a"];
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["trophy_road_revamp"] = "true" } };
        var ann = await Login();
        await Change(ann, static account => (account.Player.Data.Trophies, account.Player.Data.SeasonMaxTrophies) = (5, 60));

        var somebody = new Reward { Category = RewardCategory.Character, Type = "locked", Amount = 1 };
        var won = new List<string>();
        // Each draw starts from the same seed, so the three results differ only because the
        // account has changed in between.
        await ann.Change(account => won.AddRange(Enumerable.Range(0, 3).Select(_ => Assert.Single(RandomRewards.Earn(account, [somebody], 1, new Random(1))).Type)));
        Assert.Equal(["owl", "emu", "cat"], won);

        await Claim(ann);
        // The player already has the cat, so asking for it brings a character that none of the
        // three draws has brought.
        Assert.Equal("buffalo", (await Claim(ann, "cat")).Type);
    }

    [Fact]
    public async Task Characters_have_a_road_of_their_own()
    {
        var ann = await Login();
        await Refuse(ann, scope: "cat");
        await Change(ann, static account => account.Inventory.Data.Characters.Add(new DataCharacter { Id = "cat", IsUnlocked = true, Trophies = 60 }));

        // The cat's own 60 trophies open the steps at 30 and 50. The general type
        // "mastery_sticker" comes back as a sticker of this cat, and "unlocked" as the cat itself.
        Assert.Equal("cat_skin0_type3", (await Claim(ann, scope: "cat")).Type);
        Assert.Equal(("cat", 4u), ((await Claim(ann, scope: "cat")).Type, await ann.Look(static account => account.Inventory.Data.Characters[0].Amount)));
        await Refuse(ann, scope: "cat");
    }

    private static ConfigTrophyRoadStep Step(uint trophies, RewardCategory category, string type, uint amount) =>
        new() { Trophies = trophies, Rewards = { new Reward { Category = category, Type = type, Amount = amount } } };

    /// <summary>
    /// Touches both parts after the change, so that a test need not say which of them it has
    /// written to.
    /// </summary>
    private static Task Change(TestPlayer player, Action<Game.Account.PlayerAccount> change) => player.Change(account =>
    {
        change(account);
        account.Player.Touch();
        account.Inventory.Touch();
    });

    private static async Task<Reward> Claim(TestPlayer player, string newCharId = "", string scope = "") =>
        Assert.Single((await ITrophyRoad.Over(player).ClaimReward(new TrophyRoadClaimRewardArgs { NewCharId = newCharId, ScopeCharId = scope })).Rewards);

    /// <summary>
    /// Goes through Claim, so a claim that is paid after all fails here for want of an exception.
    /// </summary>
    private static async Task Refuse(TestPlayer player, string newCharId = "", string scope = "") =>
        Assert.Equal(QuenzaCodes.PreconditionFailed, (await Assert.ThrowsAsync<RequestException>(() => Claim(player, newCharId, scope))).Code);
}
