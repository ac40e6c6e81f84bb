using Engine.Ui;
using Game.Account.Items;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Loadouts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Loadouts;

public sealed class ItemsTests : ScreenTest
{
    private readonly List<SwapLoadoutItemsArgs> _sent = [];

    public ItemsTests()
    {
        Answer("metagame.playerItemHandler.swapLoadoutItems", args =>
        {
            _sent.Add(((SwapLoadoutItemsArgs)args).Clone());
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
    }

    private IReadOnlyList<string> Worn => LoadoutRules.Find(Account, "cat")!.ItemKeys;

    [Fact]
    public void An_item_takes_a_free_place_and_the_next_one_that_of_another()
    {
        Open<ItemsViewController>();
        Equip("trophy_belt");
        Assert.Equal(["coffee_mug", "leaf_cape", "trophy_belt"], Worn);
        See("Trophy belt");

        Equip("vampire_tooth");
        Assert.Equal(3, Worn.Count);
        Tap("Leaf cape");
        Assert.Equal(["coffee_mug", "vampire_tooth", "trophy_belt"], Worn);
        Assert.Equal(["trophy_belt", "vampire_tooth"], _sent.Select(static args => args.ToItemKey));
        Wait(1);
        See("Vampire tooth");
    }

    [Fact]
    public void Who_does_not_want_to_give_anything_away_keeps_everything()
    {
        Open<ItemsViewController>();
        Equip("trophy_belt");
        Equip("vampire_tooth");
        Tap("overlay");
        Assert.False(Shows("overlay"));
        Equip("vampire_tooth");
        GoBack();
        On<ItemsViewController>();
        Assert.Single(_sent);
        Assert.Equal(["coffee_mug", "leaf_cape", "trophy_belt"], Worn);
        Assert.Equal("coffee_mug", Worn[0]);

        // On the page beside the animal, the back key also closes only the overlay, and not the pages.
        Open<CharacterStatsSideBarViewController>(Account, new CharacterDetails("cat", CharSideBarButton.Items));
        Wait(1);
        Equip("vampire_tooth");
        Assert.True(Shows("overlay"));
        GoBack();
        On<CharacterStatsSideBarViewController>();
        Assert.False(Shows("overlay"));
    }

    [Fact]
    public void What_the_animal_lacks_cannot_be_equipped()
    {
        Open<ItemsViewController>();
        var missing = Find<List>("items").Items.OfType<ShownItem>().First(static item => item.State == ItemCellState.NotFound);
        Find<List>("items").JumpTo(missing, 0);
        Wait(0.2);
        TapItem(missing.Key);
        Assert.False(Shows("Equip"));
        GoBack();
        On<ItemsViewController>();
        Assert.False(Shows("Info"));
        TapItem(missing.Key);
        Tap("Info");
        On<LoadoutItemPopupViewController>();
        Assert.False(Shows("equip"));
        Assert.Empty(_sent);
    }

    [Fact]
    public void The_first_item_is_shown_to_players_once()
    {
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("cat"));
        ItemRules.Earn(Account, "trophy_belt", "cat", 1, 0);
        Account.Inventory.Touch();
        Tap("Items");
        Wait(1);
        See("Your first item! Take it into battle.");
        TapItem("trophy_belt");
        Wait(1);
        Tap("equip");
        Assert.Equal(["trophy_belt"], Worn);
        Assert.False(PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.FirstItem));
    }

    private void Equip(string key)
    {
        TapItem(key);
        Tap("Equip");
    }

    private void TapItem(string key)
    {
        var cell = Find<List>("items").GetComponentsInChildren<ItemCell>().First(cell => cell.Key == key);
        cell.SceneObject.Name = key;
        Tap(key);
    }
}
