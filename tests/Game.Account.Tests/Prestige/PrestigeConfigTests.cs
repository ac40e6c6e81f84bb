using Game.Account.Prestige;
using Protos;

namespace Game.Account.Tests.Prestige;

public sealed class PrestigeConfigTests
{
    private readonly MetagamePrestigeConfig _prestige = new();

    public PrestigeConfigTests() => _prestige.UpdateConfig(new ConfigPrestige
    {
        Tiers =
        {
            new PrestigeTier { Title = PrestigeTitle.GrandMaster3, ScoreToUnlock = 1200, Rewards = { Boost(10), Boost(5), new Reward { Category = RewardCategory.CurrencyBoost, Type = "hard", Amount = 50 } } },
            new PrestigeTier { Title = PrestigeTitle.GrandMaster1, ScoreToUnlock = 500 },
            new PrestigeTier { Title = PrestigeTitle.GrandMaster2, ScoreToUnlock = 800 },
        },
    });

    [Theory]
    [InlineData(100, PrestigeTitle.None, PrestigeTitle.None)]
    [InlineData(799, PrestigeTitle.GrandMaster1, PrestigeTitle.None)]
    [InlineData(800, PrestigeTitle.GrandMaster2, PrestigeTitle.GrandMaster2)]
    [InlineData(5000, PrestigeTitle.GrandMaster3, PrestigeTitle.None)]
    public void Trophies_bring_titles(int score, PrestigeTitle title, PrestigeTitle atStep) =>
        Assert.Equal((title, atStep), (_prestige.GetTitleForScore(score), _prestige.GetTitleForMasteryRoadStep(score)));

    [Theory]
    [InlineData(1200, 101, 16)]
    [InlineData(800, 101, 0)]
    public void Titles_bring_more_gold(int score, int gold, int bonus) => Assert.Equal(bonus, _prestige.GetGoldBattleBonusForScore(score, gold));

    private static Reward Boost(uint percent) => new() { Category = RewardCategory.CurrencyBoost, Type = "soft", Amount = percent };
}
