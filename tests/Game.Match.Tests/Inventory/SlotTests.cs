/*
 * Puts skills into a fighter's inventory on the server and checks which slot each lands in, what
 * it pushes out and what the owner's copy then shows. FighterWorld.Add returns the name of the
 * replaced skill, an empty string if nothing was replaced, or "refused". Changes start on the
 * server, so the tests run a few ticks before they read the owner's copy.
 */
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Tests.Inventory;

public sealed class SlotTests
{
    /// <summary>Adds skills one after the other, and checks the replaced skills and the final inventory on every side.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Skills_find_their_places(bool host)
    {
        // Either way there is one owner: a separate client, or the host itself.
        using var world = new FighterWorld(clients: host ? 0 : 1, host: host);
        Assert.Equal("1:Special", FighterWorld.Held(world.Own));

        Assert.Equal("", world.Add("Bow", SkillRarity.Rare));
        // Rarity does not protect a weapon: the common bow pushes out the rare one.
        Assert.Equal("RareBow", world.Add("Bow", SkillRarity.Common));
        Assert.Equal(["", "", "refused"], [world.Add("Trap"), world.Add("Trap"), world.Add("Trap")]);
        // Two of the three consumable slots are open to found traps; the third takes a bought one.
        // A third medkit, in contrast, replaces one instead of being refused.
        Assert.Equal(["", "refused"], [world.Add("Trap", purchase: true), world.Add("Trap", purchase: true)]);
        Assert.Equal(["", "", "MedKit"], [world.Add("Bandage"), world.Add("Bandage"), world.Add("Bandage")]);
        world.Match.Ticks(4);
        Assert.Equal("1:Special 2:Bow 5:Consumable 6:Consumable 7:Consumable 8:MedKit 9:MedKit", FighterWorld.Held(world.Fighter));
        Assert.Equal(FighterWorld.Held(world.Fighter), FighterWorld.Held(world.Own));

        // The special survives, as it belongs to the fighter and was there before anything was
        // added.
        world.OnServer(static fighter => fighter.RemoveAllSkills());
        world.Match.Ticks(4);
        Assert.Equal("1:Special", FighterWorld.Held(world.Own));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_shows_an_inventory_hears_of_each_change_with_what_was_there_before(bool host)
    {
        using var world = new FighterWorld(clients: host ? 0 : 1, host: host);
        world.Add("Bandage");
        world.Match.Ticks(4);
        world.OnServer(static fighter => fighter.RemoveSkillInSlot(InventorySlotType.FirstMedKit));
        world.Match.Ticks(4);
        world.Add("Bow", SkillRarity.Common);
        world.Match.Ticks(4);

        // Lines that start with "offered" come from the other OnSkillAdded overload and are left
        // out. The rest read new<old, so "<MedKit" is a removal.
        var heard = world.Own.GetComponent<Witness>()!.Heard.Where(static line => !line.StartsWith("offered", StringComparison.Ordinal));
        Assert.Equal(["MedKit<", "<MedKit", "Bow<", "aims FirstWeapon"], heard);
    }

    [Fact]
    public void The_same_weapon_anew_is_ready_anew()
    {
        using var world = new FighterWorld();
        world.Add("Bow", SkillRarity.Common);
        world.Match.Ticks(4);
        // Only the owner's copy uses the bow here, which leaves 2 of 3 charges. The new bow must
        // overwrite that count although it has the same name and rarity.
        world.OnOwner(static fighter => fighter.UseSkillInSlot(InventorySlotType.FirstWeapon, 0));
        Assert.Equal(2, world.OnOwner(static fighter => fighter.CheckForCharges(InventorySlotType.FirstWeapon)));

        world.Add("Bow", SkillRarity.Common);
        world.Match.Ticks(4);
        Assert.Equal(3, world.OnOwner(static fighter => fighter.CheckForCharges(InventorySlotType.FirstWeapon)));
    }

    [Fact]
    public void A_fourth_weapon_gets_its_own_place()
    {
        using var world = new FighterWorld();
        var added = 0;
        foreach (var side in world.Match.Sides)
        {
            side.Run(() =>
            {
                var inventory = side.Find(world.Fighter);
                inventory.OnFourthWeaponAdded += () => added++;
                // The extra slot is opened on each side separately, and both handlers raise the
                // same counter.
                inventory.AddFourthWeapon(inventory.FirstWeaponBehaviour!);
            });
        }

        // The unique bow replaces nothing because it goes to slot 10, while the next common bow
        // still replaces the one in slot 2.
        Assert.Equal(["", "", "Bow"], [world.Add("Bow", SkillRarity.Common), world.Add("Bow", SkillRarity.Unique), world.Add("Bow", SkillRarity.Common)]);
        world.Match.Ticks(4);
        Assert.Equal("1:Special 2:Bow 10:UniqueBow", FighterWorld.Held(world.Own));
        Assert.Equal([SkillCategory.Bow, SkillCategory.Bomb, SkillCategory.Gun, SkillCategory.Bow], world.Own.GetAvailableWeaponList());
        Assert.Equal(InventorySlotType.FirstWeapon, world.Own.GetLastWeaponUsed().Slot);
        Assert.Equal(2, added);
    }
}
