/*
 * Checks the questions that other code asks an inventory: the upgrade level behind a kind of
 * damage, the description and style of the weapons held, and the stickers that ready items put on
 * the player's wheel. The tests run without clients and read the server's fighter directly.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;
using Protos;

namespace Game.Match.Tests.Inventory;

public sealed class QueryTests
{
    [Fact]
    public void Damage_counts_by_the_level_of_its_weapon()
    {
        using var world = new FighterWorld(clients: 0);
        world.OnServer(static fighter =>
        {
            // The three damage levels and the character level of 9 are all different, so an
            // expected number tells which of them was used. The part of the id before the
            // underscore names the category.
            var upgrade = new ProfileCharacterUpgrade
            {
                Weapon1 = new ProfileWeaponUpgrade { WeaponId = "spear_1", Damage = 3 },
                Weapon2 = new ProfileWeaponUpgrade { WeaponId = "bomb_7", Damage = 5 },
                Weapon3 = new ProfileWeaponUpgrade { WeaponId = "boomerang_throw", Damage = 4 },
            };
            fighter.GetComponent<PlayerController>()!.SetupProfile(new PlayerProfile("Fox", "1", "cat", characterLevel: 9, characterUpgrade: upgrade));
            // Levels are looked up in a cache, so it is rebuilt after the profile has been set.
            fighter.RebuildUpgradeCategoryCache();
        });
        world.Add("Bow", SkillRarity.Rare);

        ChangeHealthOrigin[] origins =
        [
            ChangeHealthOrigin.DamageSpear, ChangeHealthOrigin.DamageBomb, ChangeHealthOrigin.DamageBow,
            ChangeHealthOrigin.DamageSpecial, ChangeHealthOrigin.DamageShotgun, ChangeHealthOrigin.DamageRedZone,
            SkillCategory.Boomerang.ToChangeHealthOrigin(),
            ChangeHealthOrigin.DamageRoarGun, ChangeHealthOrigin.DamageMolotov, ChangeHealthOrigin.DamagePassive, ChangeHealthOrigin.DamageElectricGauntlets,
        ];
        // The numbers follow the order of origins. The bow counts with the spear's 3 and the
        // molotov with the bomb's 5, though no upgrade names them. Special, roar gun, passive and
        // gauntlet damage use the character's 9, while shotgun and red zone get 0.
        Assert.Equal([3, 5, 3, 9, 0, 0, 4, 9, 5, 9, 9], origins.Select(world.Fighter.GetLevelByOrigin));
    }

    [Fact]
    public void Weapons_are_described_as_their_holder_uses_them()
    {
        using var world = new FighterWorld(clients: 0);
        world.Add("Bow", SkillRarity.Unique);
        world.Add("Gun", SkillRarity.Common);
        var fighter = world.Fighter;
        // An empty slot keeps its place between the commas, so the position tells the slot.
        Assert.Equal("[Bow(Unique),,Gun(Common),]", fighter.GetWeaponsAnalytics());
        // The gun's style comes from its MachineGunSkillBehaviour. The fighter has no behaviour
        // for spears, so that category is returned as it is.
        Assert.Equal((SkillCategory.MachineGun, SkillCategory.Spear), (fighter.GetWeaponStyle(SkillCategory.Gun), fighter.GetWeaponStyle(SkillCategory.Spear)));
        Assert.Equal((true, false, false), (fighter.IsWeaponUnique(SkillCategory.Bow), fighter.IsWeaponUnique(SkillCategory.Gun), fighter.IsWeaponUnique(SkillCategory.Consumable)));
        Assert.Equal((true, false), (fighter.IsAimShootSkill(InventorySlotType.ThirdWeapon), fighter.IsAimShootSkill(InventorySlotType.FirstWeapon)));
        Assert.Equal(SkillSubCategory.Dash, fighter.SpecialSkill);
        // Asking for a weapon behaviour or category of a slot that is not meant for it throws
        // instead of returning null.
        Assert.Throws<ArgumentOutOfRangeException>("slot", () => fighter.GetWeaponSkillBehaviour(InventorySlotType.Special));
        Assert.Throws<ArgumentOutOfRangeException>("slot", () => fighter.GetSupportedCategory(InventorySlotType.TriggeredAbility));
    }

    /// <summary>The expected stickers are those while both items are ready. When none is ready, the original stickers return.</summary>
    [Theory]
    [InlineData("cat_type0 cat_type1 cat_type2", "clown_nose cat_type1 guard_badge")]
    [InlineData("a b c", "a guard_badge clown_nose")]
    [InlineData("a b_type0 c", "a clown_nose guard_badge")]
    [InlineData("a", "clown_nose")]
    public void Items_take_the_place_of_stickers_while_they_are_ready(string stickers, string expected)
    {
        using var world = new FighterWorld(clients: 0);
        // TryUpdateStickers changes this array in place and returns whether anything changed.
        var wheel = stickers.Split(' ');
        Assert.False(world.Fighter.TryUpdateStickers(wheel));

        world.Fighter.SetSpecialStickerAvailable("clown_nose", true);
        // The nose is placed alone first, so the badge must later find its place beside a
        // replacement already made.
        Assert.True(world.Fighter.TryUpdateStickers(wheel));
        SetReady(true);
        world.Fighter.TryUpdateStickers(wheel);
        // An item first takes a sticker ending in _type0, otherwise the last free place. For "a
        // b_type0 c" the nose takes the middle and the badge the end; for "a b c" the nose takes
        // the end and the badge the middle. With one sticker there is no room for the badge.
        Assert.Equal(expected, string.Join(' ', wheel));
        Assert.False(world.Fighter.TryUpdateStickers(wheel));

        SetReady(false);
        Assert.True(world.Fighter.TryUpdateStickers(wheel));
        // The original stickers must have been remembered, since the array itself was overwritten.
        Assert.Equal(stickers, string.Join(' ', wheel));

        void SetReady(bool isReady)
        {
            world.Fighter.SetSpecialStickerAvailable("clown_nose", isReady);
            world.Fighter.SetSpecialStickerAvailable("guard_badge", isReady);
        }
    }
}
