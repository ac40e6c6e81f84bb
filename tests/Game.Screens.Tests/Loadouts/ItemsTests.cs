/*
 * Plays through equipping items on the items page, in the item popup and on the page beside the
 * animal. The constructor answers each swap with Ok and keeps its arguments in _sent, so a test
 * can tell a refusal on the client (nothing sent) from a swap that went through. Worn shows what
 * the account holds afterwards. Choose changes the mode of the player's team, on which the use of
 * some items depends.
 */
using Engine.Ui;
using Game.Account.Items;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame;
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
            // A clone keeps the record as it was sent, even if the caller reuses the arguments.
            _sent.Add(((SwapLoadoutItemsArgs)args).Clone());
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
    }

    /// <summary>
    /// Looked up anew on each read, so it shows the state after the latest tap. The order of the
    /// keys is the order of the places.
    /// </summary>
    private IReadOnlyList<string> Worn => LoadoutRules.Find(Account, "cat")!.ItemKeys;

    [Fact]
    public void An_item_takes_a_free_place_and_the_next_one_that_of_another()
    {
        Open<ItemsViewController>();
        Equip("trophy_belt");
        Assert.Equal(["coffee_mug", "leaf_cape", "trophy_belt"], Worn);
        See("Trophy belt");

        Equip("vampire_tooth");
        // All three places are taken, so Equip changes nothing yet but asks which item has to go.
        // The tap on the leaf cape answers that, and the tooth takes over its place in the middle.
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
        // Just the belt was sent. Neither closing the overlay by a tap nor leaving it with the
        // back key may swap anything.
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
        // TapItem looks among the cells that exist below the list, so the list has to be scrolled
        // to the item first.
        Find<List>("items").JumpTo(missing, 0);
        Wait(0.2);
        TapItem(missing.Key);
        See("Not found yet");
        Assert.False(Shows("Equip"));
        GoBack();
        On<ItemsViewController>();
        // The back key has closed the item's buttons but not the page.
        Assert.False(Shows("Info"));
        TapItem(missing.Key);
        Tap("Info");
        On<LoadoutItemPopupViewController>();
        Assert.False(Shows("equip"));
        Assert.Empty(_sent);
    }

    [Fact]
    public void What_needs_team_mates_can_be_equipped_once_the_leader_has_chosen_a_team_mode()
    {
        Open<ItemsViewController>();
        Choose("solo");
        See("No use in this mode");
        TapItem("doctors_coat");
        See("No use in Solo");
        Assert.False(Shows("Equip"));
        Tap("Info");
        // The popup still offers its button for an item without use, unlike the cell, and explains
        // the refusal when tapped.
        Tap("equip");
        See("Your animal can't use that now.");
        Assert.Empty(_sent);

        // The popup is still open.
        Choose("trio");
        Tap("equip");
        Assert.Equal(["coffee_mug", "leaf_cape", "doctors_coat"], Worn);
        See("Doctor's coat");

        Choose("solo");
        See("NO USE IN SOLO");
        Choose("deathmatch");
        See("Doctor's coat");
        // Changing the mode alters just how the worn coat is labelled. It stays in its place, and
        // no further swap is sent.
        Assert.Single(_sent);
    }

    [Fact]
    public void What_has_lost_its_use_since_it_was_tapped_is_refused()
    {
        Open<ItemsViewController>();
        Choose("trio");
        TapItem("doctors_coat");
        // The buttons were opened while the coat was useful, so Equip is still there to tap. The
        // mode has to be checked again at that moment.
        Choose("solo");
        Tap("Equip");
        See("Your animal can't use that now.");
        Assert.Empty(_sent);
    }

    [Fact]
    public void The_first_item_is_shown_to_players_once()
    {
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("cat"));
        // Earned while the page is already open. Touch then announces the change in the inventory.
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

    /// <summary>Lets the leader of the player's team choose a game mode.</summary>
    private void Choose(string mode)
    {
        // A team with the player as its single member.
        Runtime.Get<MetagameCacheCollection>().TeamCache.UpdateCache(new Team { Id = "k7m2q", GameMode = mode, Members = { new TeamMember { Id = Account.Player.Data.Id } } });
        Wait(1);
    }

    private void Equip(string key)
    {
        TapItem(key);
        Tap("Equip");
    }

    private void TapItem(string key)
    {
        // Gives the cell its key as a name, so that Tap can find it. First throws if no cell shows
        // the item.
        var cell = Find<List>("items").GetComponentsInChildren<ItemCell>().First(cell => cell.Key == key);
        cell.SceneObject.Name = key;
        Tap(key);
    }
}
