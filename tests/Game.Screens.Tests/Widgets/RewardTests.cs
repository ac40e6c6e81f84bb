/*
 * Tests how rewards are pictured, counted and priced on tiles, bars and shop cards, together with
 * loadouts, event looks and the sidebar button. RewardPictures turns a Reward into a picture, a
 * corner and a frame behind it, and the widgets add amounts and texts. Tests that depend on what
 * the player owns first change the account, through its stored answers or the Earn rules, and then
 * make the widget. Where a widget is reused, the second value has to replace all of the first.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Screens.Characters;
using Game.Screens.Events;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Widgets;

public sealed class RewardTests : ScreenTest
{
    [Fact]
    public void A_pack_tells_how_many_cards_are_in_it()
    {
        // Pack 3 has five cards and a picture of its own, while pack 4 has one card and no asset
        // key. The latter falls back to the picture named by the reward's key and shows no number
        // for a single card.
        Account.Get<GetPlayerAlbumsAnswer>().Replace(new GetPlayerAlbumsAnswer { Albums = { new Album { Packs = { new Pack { Id = 3, NumCards = 5, AssetCatalogKey = "coin" }, new Pack { Id = 4, NumCards = 1 } } } } });
        var tile = Make<RewardView>();
        tile.Reward = new Reward { Category = RewardCategory.Pack, Type = "3", Key = "pack_rarity_3" };
        Assert.Equal(("5", Runtime.Get<AssetDatabase>().Load<Sprite>("coin")), (tile.Cards, tile.Picture));
        // Uses the same tile again, so the 5 of the former pack has to be cleared.
        tile.Reward = new Reward { Category = RewardCategory.Pack, Type = "4", Key = "pack_rarity_3" };
        Assert.Equal(("", Runtime.Get<AssetDatabase>().Load<Sprite>("pack_rarity_3")), (tile.Cards, tile.Picture));
    }

    /// <summary>
    /// Currency shows its amount with separators. A skin shows x1 whatever its amount is, as the 7
    /// here is no count. Stickers, packs and badges leave out a single one, and a boost is a
    /// percentage.
    /// </summary>
    [Theory]
    [InlineData(RewardCategory.Currency, 12500, "x12,500")]
    [InlineData(RewardCategory.Skin, 7, "x1")]
    [InlineData(RewardCategory.Sticker, 1, "")]
    [InlineData(RewardCategory.Pack, 1, "")]
    [InlineData(RewardCategory.Pack, 3, "x3")]
    [InlineData(RewardCategory.CurrencyBoost, 20, "+20%")]
    [InlineData(RewardCategory.PrestigeBadge, 1, "")]
    public void Tiles_count_what_there_can_be_several_of(RewardCategory category, uint amount, string shown) =>
        Assert.Equal(shown, RewardView.GetAmount(new Reward { Category = category, Amount = amount }));

    /// <summary>
    /// An amount of 30 means tokens of the lion and gets the mark, while 1 is the lion itself. The
    /// origin "locked" takes the mark away even from 30. The figure is the same in all three cases.
    /// </summary>
    [Theory]
    [InlineData("lion", 30, "", "char_tag")]
    [InlineData("lion", 1, "", null)]
    [InlineData("lion", 30, "locked", null)]
    public void Tokens_of_an_animal_are_marked_and_the_animal_itself_is_not(string animal, uint amount, string origin, string? mark)
    {
        var art = Pictures.Draw(new Reward { Category = RewardCategory.Character, Type = animal, Amount = amount, TypeOrigin = origin });
        Assert.Equal((Pictures.FindFigure("lion", 0), mark), (art.Picture, art.Corner.Exists() ? art.Corner.Name : null));
    }

    [Fact]
    public void Badges_show_the_animal_that_earned_them_in_the_frame_of_their_title()
    {
        // The 4 at the end of the badge's key selects the frame. With a known animal the face is
        // in front and the frame behind, and without one the frame itself becomes the picture, so
        // the badge is never empty.
        var badge = Pictures.Draw(new Reward { Category = RewardCategory.PrestigeBadge, Key = "prestige_badge_4" }, "owl");
        Assert.Equal((Pictures.FindFace("owl"), "prestige_frame_4"), (badge.Picture, badge.Behind!.Name));

        // The player has not selected an animal yet.
        Assert.Equal("prestige_frame_4", Pictures.Draw(new Reward { Category = RewardCategory.PrestigeBadge, Key = "prestige_badge_4" }, "nobody").Picture!.Name);
    }

    [Fact]
    public void An_item_tells_whose_it_is_unless_its_reward_hides_that()
    {
        var item = new Reward { Category = RewardCategory.Item, Type = "coffee_mug", Amount = 1, ReceiverChar = "owl" };
        Assert.Equal(Pictures.FindFace("owl"), Pictures.Draw(item).Corner);
        // The same reward is drawn again with the flag in its metadata, so the missing corner
        // comes from the flag and not from another receiver.
        item.Metadata = new RewardMetadata { Data = { ["charIconHidden"] = "true" } };
        Assert.Null(Pictures.Draw(item).Corner);
    }

    [Fact]
    public void What_was_won_fills_the_bar_once_and_can_be_skipped()
    {
        CharacterRules.Earn(Account, "cat", 1);
        ItemRules.Earn(Account, "vampire_tooth", "cat", 1, 0);
        // The item exists from the first call, and this one adds tokens to it. The account already
        // includes what was won, so the bar has to start at the current amount less the 2 of the
        // reward.
        ItemRules.Earn(Account, "vampire_tooth", "cat", 3, 0);
        var display = Make<TokenDisplay>();
        display.Reward = new Reward { Category = RewardCategory.Item, Type = "vampire_tooth", Amount = 2, ReceiverChar = "cat" };
        Frames(2);
        var (bar, item) = (display.GetComponentInChildren<UpgradeBar>()!, Runtime.Get<MetagameCacheCollection>().ItemCache.GetItem("vampire_tooth", "cat")!);
        var ends = 0;
        Assert.Equal(item.CurrentAmountOfTokens - 2, bar.Value);

        display.PlayUpgradingAnimation(() => ends++);
        Assert.Equal("+2", bar.Gain);
        // Skipping must finish the bar and still report the end. The 120 frames afterwards would
        // show a second report from an animation that kept running.
        display.SkipUpgradeBarFillingAnimation();
        Frames(120);
        Assert.Equal((item.CurrentAmountOfTokens, "", 1), (bar.Value, bar.Gain, ends));

        // Tokens that have completed a level leave nothing for the next one.
        bar.PlayUpgradingAnimation(0);
        // A gain of 0 is written as no text instead of "+0".
        Assert.Equal("", bar.Gain);
    }

    [Fact]
    public void A_loadout_shows_its_items_free_places_and_those_that_wait_for_a_level()
    {
        CharacterRules.Earn(Account, "lion", 1);
        var view = Make<EquippedLoadoutView>();
        (view.Loadout, view.OpenPlaces) = (new DataLoadout { CharId = "lion", ItemKeys = { "coffee_mug", "from_tomorrow" } }, 3);
        // Three places are open and two keys are given. The mug fills the first, the unknown key
        // is shown as coming soon instead of failing, the third is open but empty and counts as
        // Default, and the fourth is beyond the open ones.
        Assert.Equal([ItemCellState.Default, ItemCellState.ComingSoon, ItemCellState.Default, ItemCellState.Locked], view.Places.Select(static place => place.State));
    }

    [Fact]
    public void Every_kind_of_product_has_something_on_its_card()
    {
        var map = Runtime.Get<AssetDatabase>().Load<ShopProductsMap>("ShopProductsMap")!;
        // Goes through all values of the enum, so a new kind of product without a template fails
        // here.
        Assert.All(Enum.GetValues<ShopProductTemplateType>(), kind => Assert.True(map.GetShopProductTemplate(kind).Exists()));

        // A card that is reused for another product shows everything of the new one.
        CharacterRules.Earn(Account, "cat", 1);
        var content = Make<ShopProductContent>();
        // The same content gets a currency first and a chest afterwards. Each change is given two
        // frames before the texts are read.
        content.Product = Sell(new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 300 });
        Frames(2);
        Assert.Equal("300", content.GetComponentInChildren<Text>()!.Value);
        content.Product = Sell(new Reward { Category = RewardCategory.Chest, Type = "chest_3", Amount = 1 });
        Frames(2);
        Assert.Contains("Golden chest", content.GetComponentsInChildren<Text>().Select(static text => text.Value));

        ShopProduct Sell(Reward reward) => new(Account, new Product { Id = reward.Type, Rewards = { reward }, BuyInfo = new BuyInfo { Type = "hard", Price = 1 } }, "section");
    }

    /// <summary>
    /// Placements 1 to 3 are exact ranks, and those behind them are shares in steps of rankStep: 4
    /// gives (4 - 3) * 5 = 5% and 5 gives 10%. Placement 6 would be 15% by that rule but has no
    /// text, just like 0.
    /// </summary>
    [Theory]
    [InlineData(1, "#1")]
    [InlineData(4, "Top 5%")]
    [InlineData(5, "Top 10%")]
    [InlineData(6, "")]
    [InlineData(0, "")]
    public void Placements_behind_the_first_three_are_parts_of_the_ranking(int placement, string text) =>
        Assert.Equal(text, EventRanks.GetLocalizedPlacement(placement, rankStep: 5));

    [Fact]
    public void Events_look_like_their_group_and_what_they_are_about()
    {
        var looks = Runtime.Get<AssetDatabase>().Load<LiveOpsEventsAssetsConfig>("LiveOpsEventsAssetsConfig")!;
        var hunt = new Event { Group = EventGroup.Char, GroupArguments = { "owl", "ice" } };
        // The key joins the group and its arguments with underscores. The icon is then the face of
        // the animal in the arguments, a paw if there are none, and a general picture for a key
        // nobody knows, so a new event still has an icon.
        Assert.Equal("char_owl_ice", LiveOpsEventsAssetsConfig.GetKey(hunt, withArguments: true));
        Assert.Equal(Pictures.FindFace("owl"), looks.EventIcon(hunt));
        Assert.Equal("paw", looks.EventIcon(new Event { Group = EventGroup.Char })!.Name);
        Assert.Equal("events", looks.EventIcon("unheard_of")!.Name);
        Assert.Equal("ticket", looks.CurrencyIcon("unheard_of")!.Name);
        Assert.Null(looks.RankLook(7).Badge);
    }

    [Fact]
    public void A_page_that_is_shut_answers_a_tap_with_something_else()
    {
        var (opened, refused) = (0, 0);
        var button = Make<SidebarButton>();
        button.OnClick.Add(() => opened++);
        button.OnDisabledClick.Add(() => refused++);
        // One click while enabled and one while disabled. Each list of handlers must have run
        // once, so a disabled click does not reach OnClick as well.
        button.Click();
        button.IsEnabled = false;
        button.Click();
        Assert.Equal((1, 1), (opened, refused));
    }

    private RewardPictures Pictures => Runtime.Get<AssetDatabase>().Load<RewardPictures>("RewardPictures")!;
}
