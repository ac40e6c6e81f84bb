using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Stickers;
using Game.Match.Configuration;
using Game.Metagame.Characters;
using Game.Metagame.Connection;
using Game.Metagame.Items;
using Game.Metagame.Rewards;
using Game.Metagame.Stickers;
using Protos;

namespace Game.Metagame.Tests.Characters;

public sealed partial class CharacterPlayTests : BothSidesTest
{
    public CharacterPlayTests() => Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());

    [Dependency] private static partial MetagameInventoryClient Characters { get; }
    [Dependency] private static partial MetagameItemClient Items { get; }
    [Dependency] private static partial MetagameStickerClient Stickers { get; }

    [Fact]
    public void Whatever_a_player_does_with_his_characters_comes_out_the_same_on_the_server()
    {
        Login();
        Change(Furnish);
        var random = new RandomSource(5);
        for (var i = 0; i < 400; i++)
            Act(random);

        Agree();
        Assert.True(Caches.InventoryCache.GetAllCharacters().Max(static character => character.Level) > 3);
        Assert.NotEmpty(Account.Loadouts.Data.Loadouts.SelectMany(static loadout => loadout.ItemKeys));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // after a refusal, the client fetches the whole account anew
    public void Points_for_weapons_stay_where_the_player_has_put_them(bool isRefused)
    {
        Login();
        Change(Furnish);
        Change(static account =>
        {
            UpgradeRules.GetOrCreate(account, "cat").Weapon2.WeaponPointsAvailable = 2;
            account.Inventory.Touch();
        });
        var weapon = Caches.InventoryCache.GetCharacterUpgrade("cat").Weapon2;
        var (id, attribute) = (weapon.WeaponId, weapon.Skills.Keys.Order(StringComparer.Ordinal).First());
        Task late = isRefused
            ? Characters.UnlockCharacter("cat")
            : Characters.UpgradeCharacterLevel("cat", Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel("1.1")!);
        Assert.True(Caches.InventoryCache.IncreaseWeaponAttribute("cat", id, attribute));
        Wait(late);
        Wait(Runtime.Get<AccountRefresh>().Fetch());
        Assert.Equal((1u, 1), (Caches.InventoryCache.GetCharacterUpgrade("cat").Weapon2.WeaponPointsAvailable, Caches.InventoryCache.GetCharacterUpgrade("cat").Weapon2.UsedPoints));
        Characters.UpdateWeaponPoints();
        Agree();
    }

    [Fact]
    public void Of_several_new_skins_the_first_that_can_be_worn_is_put_on()
    {
        Login();
        Change(static account => CharacterRules.Earn(account, "cat", 1));
        Reward[] skins = [new() { Category = RewardCategory.Skin, Type = "lion", Amount = 1 }, new() { Category = RewardCategory.Skin, Type = "cat", Amount = 1 }];
        Look(account => RewardRules.Earn(account, skins, Now));
        Runtime.Get<MetagameRewardClient>().AddRewardsToCaches(Caches, skins);
        Agree();
        Assert.Equal(1u, CharacterRules.Find(Account, "cat")!.ActiveSkin);
    }

    private static void Furnish(PlayerAccount account)
    {
        account.Wallet.EarnGold(1_000_000);
        foreach (var character in account.Config.CharacterConfig.Chars.Take(3))
        {
            CharacterRules.Earn(account, character.Id, 2000);
            CharacterRules.EarnSkin(account, character.Id, 1);
        }

        foreach (var sticker in account.Config.StickerConfig.Stickers)
            StickerRules.Earn(account, sticker.Key);
    }

    private void Act(RandomSource random)
    {
        var character = Pick(Caches.InventoryCache.GetUnlockedCharacters());
        var upgrade = Caches.InventoryCache.GetCharacterUpgrade(character.Id);
        switch (random.Next(7))
        {
            case 0 or 1 or 2:
                var open = upgrade.Upgrades.LevelsUnlocked.Select(static name => name).ToList();
                if (open.Count > 0 && Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(Pick(open)) is { } level && UpgradeRules.CanBuy(Account, character.Id, level, Now))
                    Wait(Characters.UpgradeCharacterLevel(character.Id, level));

                break;
            case 3:
                var weapon = upgrade.GetWeapon((WeaponNumber)random.Next(3));
                var attribute = Pick(weapon.Skills.Keys.Order(StringComparer.Ordinal).ToList());
                if (random.Next(4) > 0)
                    Caches.InventoryCache.IncreaseWeaponAttribute(character.Id, weapon.WeaponId, attribute);
                else
                    Caches.InventoryCache.DecreaseWeaponAttribute(character.Id, weapon.WeaponId, attribute);

                Characters.UpdateWeaponPoints();
                break;
            case 4:
                Wait(Characters.ChangeCharacterActiveSkin(character.Id, Pick(character.OwnedSkins)));
                Characters.MarkCharNotNew(character.Id);
                break;
            case 5 when Caches.ItemCache.GetCharItems(character.Id) is { Count: > 0 } items:
                var loadout = Caches.LoadoutCache.GetLoadoutByChar(character.Id);
                var worn = loadout.ItemKeys.Count > 0 ? Pick(loadout.ItemKeys) : "";
                var item = Pick(items).Key;
                if (Caches.LoadoutCache.CanEquip(character.Id, item) && (worn.Length > 0 || Caches.LoadoutCache.HasEmptySlot(character.Id)))
                    Wait(Items.SwapLoadoutItem(loadout.LoadoutId, Caches.LoadoutCache.HasEmptySlot(character.Id) ? "" : worn, item, character.Id));
                else if (worn.Length > 0)
                    Wait(Items.SwapLoadoutItem(loadout.LoadoutId, worn, "", character.Id));

                Items.MarkNotNew(item);
                break;
            case 6:
                var (from, to) = (Pick(character.StickerDeck), Pick(Caches.StickerCache.StickersKeys));
                if (StickerRules.CanSwap(Account, character.Id, from, to))
                    Wait(Stickers.SwapStickers(character.Id, from, to));

                Stickers.MarkStickerNotNew(to);
                break;
        }

        T Pick<T>(IReadOnlyList<T> things) => things[random.Next(things.Count)];
    }
}
