/*
 * Drives the character pages through the interface and through the account rules behind them. The
 * first test compares the cosmetics page of every configured animal with its config entry. The
 * others check what an animal that isn't owned allows, how many loadout places ask for an item,
 * and how choosing an animal recovers from a refused request.
 */
using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Animals;
using Game.Screens.Characters;
using Game.Screens.Cosmetics;
using Protos;

namespace Game.Screens.Tests.Characters;

public sealed class SideBarTests : ScreenTest
{
    [Fact]
    public void Every_animal_shows_its_numbers_its_weapons_and_all_its_skins()
    {
        var animals = Runtime.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects.ToArray();
        // The fixed count keeps the loop below from passing on an empty or shortened list, so it
        // has to change together with the number of configured animals.
        Assert.Equal(44, animals.Length);
        foreach (var animal in animals)
        {
            var page = Open<CosmeticsViewController>(new CharacterDetails(animal.Key, CharSideBarButton.Cosmetics));
            // Sequence equality also covers the order: the page must list the skins as the config
            // does, with none missing or doubled.
            Assert.Equal(animal.Skins.Select(static skin => skin.Id), page.Skins.Select(static skin => skin.Id));
            Assert.All(page.Skins, static skin => Assert.True(skin.Picture.Exists() && Localize(skin.Skin.Name).Length > 0));

            var shown = page.Model.Character;
            Assert.All([shown.Health!, shown.Damage!, shown.Speed!], static stat => Assert.True(stat.Value > 0));
            Assert.Equal(animal.Inventory.FirstWeaponBehaviour!.Category, shown.Weapon!.Category);
            Assert.Equal(3, shown.Weapons.Count(static weapon => weapon.Icon.Exists()));
            Assert.Equal(2, shown.Skills.Count(static skill => skill.Icon.Exists()));
        }
    }

    [Fact]
    public void Whose_animal_it_is_not_yet_can_only_look_at_it()
    {
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("wolf"));
        foreach (var page in (string[])["Upgrades", "Items", "Weapons"])
        {
            new Finger(Runtime).Tap(Find<SidebarButton>(page));
            Wait(0.5);
            See("You can do that once this animal is yours.", "Health");
        }

        new Finger(Runtime).Tap(Find<SidebarButton>("Looks"));
        Wait(0.5);
        See("Everyday skin");
    }

    [Fact]
    public void Places_call_for_an_item_only_while_there_is_one()
    {
        CharacterRules.Earn(Account, "cat", 0);
        CharacterRules.Find(Account, "cat")!.LoadoutSize = 2;
        // One instance is read after every change to the account, so the number must follow the
        // account and not what was there on creation. With two places it goes 0 without items, 1
        // with one unused belt, 0 once the belt is worn, and stays 0 for the coat although a place
        // is still free.
        var cat = new ShownCharacter("cat");
        Assert.Equal(0, cat.PlacesToFill);

        ItemRules.Earn(Account, "trophy_belt", "cat", 0, 0);
        Assert.Equal(1, cat.PlacesToFill);
        LoadoutRules.Swap(Account, "cat", "", "trophy_belt");
        Assert.Equal(0, cat.PlacesToFill);

        // It does nothing for a player without a team.
        ItemRules.Earn(Account, "doctors_coat", "cat", 0, 0);
        Assert.Equal(0, cat.PlacesToFill);
    }

    [Fact]
    public void Who_cannot_take_an_animal_along_may_try_again()
    {
        var isRefused = true;
        // The handler reads the variable on each request, so flipping it later changes the answer
        // without registering another one.
        Answer("metagame.playerHandler.changeChar", _ => isRefused ? throw new Account.Routes.RequestException("QOR-412", "not now") : new DefaultAnswer());
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("lion"));
        Tap("Choose");
        On<CharacterStatsSideBarViewController>();

        isRefused = false;
        // With the cat selected first, the lion found at the end can only come from the second
        // tap.
        CharacterRules.Select(Account, "cat");
        Tap("Choose");
        Assert.Equal("lion", Account.Inventory.Data.SelectedCharId);
        Assert.IsNotType<CharacterStatsSideBarViewController>(Top);
    }
}
