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
        await Change(ann, static account => (account.Player.Data.Trophies, account.Player.Data.SeasonMaxTrophies) = (5, 60));

        Assert.Equal("hard", (await Claim(ann)).Type);
        await Refuse(ann, "lion");
        Assert.Equal("gorilla", (await Claim(ann, "gorilla")).Type);
        await Refuse(ann);

        Assert.Equal((45, "gorilla"), await ann.Look(static account => (account.Wallet.Gems, Assert.Single(account.Inventory.Data.Characters).Id)));
    }

    [Fact]
    public async Task Characters_have_a_road_of_their_own()
    {
        var ann = await Login();
        await Refuse(ann, scope: "cat");
        await Change(ann, static account => account.Inventory.Data.Characters.Add(new DataCharacter { Id = "cat", IsUnlocked = true, Trophies = 60 }));

        Assert.Equal("cat_skin0_type3", (await Claim(ann, scope: "cat")).Type);
        Assert.Equal(("cat", 4u), ((await Claim(ann, scope: "cat")).Type, await ann.Look(static account => account.Inventory.Data.Characters[0].Amount)));
        await Refuse(ann, scope: "cat");
    }

    private static ConfigTrophyRoadStep Step(uint trophies, RewardCategory category, string type, uint amount) =>
        new() { Trophies = trophies, Rewards = { new Reward { Category = category, Type = type, Amount = amount } } };

    private static Task Change(TestPlayer player, Action<Game.Account.PlayerAccount> change) => player.Change(account =>
    {
        change(account);
        account.Player.Touch();
        account.Inventory.Touch();
    });

    private static async Task<Reward> Claim(TestPlayer player, string newCharId = "", string scope = "") =>
        Assert.Single((await ITrophyRoad.Over(player).ClaimReward(new TrophyRoadClaimRewardArgs { NewCharId = newCharId, ScopeCharId = scope })).Rewards);

    private static async Task Refuse(TestPlayer player, string newCharId = "", string scope = "") =>
        Assert.Equal(QuenzaCodes.PreconditionFailed, (await Assert.ThrowsAsync<RequestException>(() => Claim(player, newCharId, scope))).Code);
}
