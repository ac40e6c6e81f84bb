using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Metagame.Chests;
using Game.Metagame.PiggyBank;
using Game.Platform.Texts;
using Game.Screens.Chests;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Lists the benefits of a product: <c>&lt;ShopBenefitList items="{Benefits}"/&gt;</c>.</summary>
public sealed partial class ShopBenefitList : UiBehaviour
{
    [Bind] public partial IReadOnlyList<ShopBenefit> Items { get; set; } = [];
}

/// <summary>One of several rewards in a product: <c>&lt;ShopContentLine reward="{this}"/&gt;</c>.</summary>
public sealed partial class ShopContentLine : UiBehaviour
{
    [Dependency] private partial RewardPictures Pictures { get; }

    [Bind] public partial Reward? Reward { get; set; }

    [Bind] public string Amount => Reward == null ? "" : RewardView.GetAmount(Reward).Replace("x", Reward.IsCurrency ? "" : "x", StringComparison.Ordinal);
    [Bind] public string Title => Reward == null ? "" : RewardView.GetTitle(Reward, Pictures.Characters);
}

/// <summary>A benefit of a product.</summary>
/// <param name="Icon">The name of its icon.</param>
/// <param name="Note">A note about a present bonus.</param>
public sealed partial record ShopBenefit(string Icon, string Text, string Note = "")
{
    [Dependency] private static partial RewardPictures Pictures { get; }

    /// <summary>A reward whose picture replaces the icon.</summary>
    public Reward? Reward { get; init; }

    [Bind] public Sprite? Picture => Reward == null ? Pictures.Find(Icon) : Pictures.Find(Reward);
    [Bind] public string Line => Text;
    [Bind] public string Extra => Note;

    /// <summary>The possible prizes of a chest that contains only one of them.</summary>
    public static IEnumerable<ShopBenefit> Of(IEnumerable<GambleReward> pool, int league, bool hasAllCharacters) =>
        pool.Select(prize => new GambleChance(prize.GetReward(hasAllCharacters), prize.GetChance(league), IsDark: false))
            .Select(static prize => new ShopBenefit("", prize.Name, prize.Percent) { Reward = prize.Reward });

    /// <summary>The contents of a chest, by the numbers with which the server draws them.</summary>
    public static IEnumerable<ShopBenefit> Of(ChestPopupInfo chest)
    {
        if (chest.Coins.Max > 0)
            yield return new("coin", chest.CoinsRange, chest.Multiplier > 1 ? string.Create(CultureInfo.InvariantCulture, $"x{chest.Multiplier:0.##}") : "");

        if (chest.CharAmount > 0)
            yield return new("char_tag", CurrencyTexts.FormatCurrencyValues(chest.CharAmount));

        if (chest.Gems.Max > 0)
            yield return new("gem", chest.GemsRange);

        if (chest.MaxTotalItemAmount > 0)
            yield return new(Tag(chest), LocalizationManager.Pluralize("chest_items_possible", chest.MaxTotalItemAmount, tokens: chest.MaxTotalItemAmount));

        if (chest.ChanceOfAtLeastOneUnique is { } chance)
            yield return new("item_tag_unique", Localize("x_chance_of_at_least_one_unique", (int)(chance * 100)));
    }

    /// <summary>The player's savings.</summary>
    public static IEnumerable<ShopBenefit> Of(MetagamePiggyBankCache bank)
    {
        var saved = bank.CurrentPiggyBankPrizes;
        var tokens = RewardPictures.ForeseeTokens(saved.CharAmount);
        yield return new("coin", CurrencyTexts.FormatCurrencyValues(saved.Gold + (tokens.IsCurrency ? tokens.Amount : 0)));
        if (saved.Gems > 0)
            yield return new("gem", CurrencyTexts.FormatCurrencyValues(saved.Gems), WriteGain(saved.Gems, bank.IsIap ? 0 : bank.CostToOpen));

        if (saved.CharAmount > 0 && !tokens.IsCurrency)
            yield return new("char_tag", CurrencyTexts.FormatCurrencyValues(saved.CharAmount));

        if (saved.NewCharChance > 0)
            yield return new("icon_new_char", Localize("new_animal"), ChestOdds.Percent(saved.NewCharChance));
    }

    /// <summary>The percentage by which the saved gems exceed their price; empty if they do not.</summary>
    private static string WriteGain(int gems, int price) =>
        price > 0 && gems > price ? Localize("piggy_bank_value_extra", (gems - price) * 100 / price) : "";

    private static string Tag(ChestPopupInfo chest) => (chest.BestGuaranteedItem != MetagameRarityType.None ? chest.BestGuaranteedItem : chest.GuaranteedItem) switch
    {
        MetagameRarityType.Rare => "item_tag_rare",
        MetagameRarityType.Epic => "item_tag_epic",
        MetagameRarityType.Legendary => "item_tag_legendary",
        >= MetagameRarityType.Unique => "item_tag_unique",
        _ => "item_tag_common",
    };
}
