/*
 * Tests the names that rewards get in texts, both plain and for special offers, and with an amount
 * in front. The methods are extensions of or members on Reward and need no screen, so each case
 * builds a reward from its row and compares strings.
 */
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Widgets;

public sealed class RewardTextTests : RuntimeTest
{
    /// <summary>
    /// A skin's amount is its number and ends up in the name, unless the origin "locked" makes it
    /// an offer. An unknown item has a name made from its type but is called by rarity 0 in an
    /// offer.
    /// </summary>
    [Theory]
    [InlineData(RewardCategory.Skin, "cat", "", 99, "skin_fox_99", "skin_fox_99")] // the fox's id is the older "cat"
    [InlineData(RewardCategory.Skin, "cat", "locked", 99, "skin_offer_tier_0", "skin_offer_tier_0")]
    [InlineData(RewardCategory.Item, "no_item", "", 1, "item_no_item", "item_rarity_0")]
    [InlineData(RewardCategory.Chest, "no_chest", "", 1, "no_chest", "no_chest")]
    public void Rewards_are_called_by_what_they_are(RewardCategory category, string type, string origin, uint amount, string name, string kind)
    {
        var reward = new Reward { Category = category, Type = type, TypeOrigin = origin, Amount = amount };

        Assert.Equal((name, kind), (reward.GetLocalizedName(), reward.GetLocalizedNameForSpecialOffer()));
    }

    [Theory]
    [InlineData(RewardCategory.Energy, 1, false, "1 ")]
    [InlineData(RewardCategory.Currency, 1, false, "")]
    [InlineData(RewardCategory.Currency, 1, true, "1 ")]
    [InlineData(RewardCategory.Chest, 123456, false, "123K ")]
    public void Amounts_stand_in_front_where_they_matter(RewardCategory category, uint amount, bool showAmountIfOne, string expected)
    {
        var reward = new Reward { Category = category, Type = "nothing", Amount = amount };

        // The name is taken from the same reward, so the rows test the prefix alone. It includes
        // its space, and 123456 is shortened to 123K.
        Assert.Equal(expected + reward.GetLocalizedName(), reward.GetLocalizedNameWithAmount(showAmountIfOne));
    }
}
