/*
 * Runs the real character, guard and volcano templates on a server without clients and checks
 * which weapons their inventories accept. The first test walks through the configured characters,
 * the second covers two templates loaded by name through Spawn. Everything happens inside
 * Server.Run, because the objects are made and spawned through the runtime that is current there.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Guards;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Tests.Inventory;

/// <summary>All animals can use the weapons of the game's own content.</summary>
public sealed class CharacterInventoryTests
{
    [Fact]
    public void Characters_hold_their_special_and_one_weapon_of_each_of_their_kinds()
    {
        using var world = new MatchWorld(clients: 0);
        world.Server.Run(static () =>
        {
            var skills = GameCore.Config.SkillsConfig;
            foreach (var character in GameCore.Config.Find<CharactersConfigObject>()!.CharactersData)
            {
                // The identity is added to the template itself, not to the instance, so it stays
                // for later copies; the check keeps a template that already has one from getting a
                // second.
                var template = character.ControllerTemplate!;
                if (!template.GetComponent<NetworkIdentity>().Exists())
                    template.AddComponent<NetworkIdentity>();

                var made = template.Instantiate();
                Runtime.Current.Get<NetworkServer>().Spawn(made);
                var inventory = made.GetComponent<GameInventoryController>()!;
                Assert.Equal(SkillCategory.Special, inventory.GetSkillInSlot(InventorySlotType.Special)?.Category);
                Assert.Equal(3, inventory.GetAvailableWeaponList().Distinct().Count());
                foreach (var category in inventory.GetAvailableWeaponList())
                {
                    // Nothing may be displaced, so each of the three kinds must find a slot of its
                    // own even while the others are filled.
                    Assert.True(inventory.AddSkill(skills.GetFirstSubCategorySkillObject(category).GetSkillProfile(SkillRarity.Unique)!, out var displaced));
                    Assert.Null(displaced);
                    // Indexing with [0] also fails the test if the weapon just added is in no slot
                    // of its category.
                    Assert.True(inventory.GetCooldownTicks(inventory.GetSlotsWithCategory(category)[0]) > 20);
                }

                inventory.ResetWeapon();
                // The weapons added above were all Unique, so the two Uncommon ones counted here
                // come from the reset. Empty slots have a null skill and don't match the pattern.
                Assert.Equal(2, inventory.WeaponSkills.Count(static weapon => weapon.Skill is { Rarity: SkillRarity.Uncommon }));
            }
        });
    }

    [Fact]
    public void Guards_take_the_weapon_they_are_given_and_volcanoes_hold_three_lumps_of_lava()
    {
        using var world = new MatchWorld(clients: 0);
        world.Server.Run(static () =>
        {
            var guard = (GuardInventoryController)Spawn("GuardController");
            guard.ChangeBehaviour(SkillCategory.Bow);
            // Only the middle entry follows the behaviour: the spear below replaces the bow
            // instead of joining it, while gun and bomb stay.
            Assert.Equal([SkillCategory.Gun, SkillCategory.Bow, SkillCategory.Bomb], guard.GetAvailableWeaponList());
            guard.ChangeBehaviour(SkillCategory.Spear);
            Assert.Equal([SkillCategory.Gun, SkillCategory.Spear, SkillCategory.Bomb], guard.GetAvailableWeaponList());

            var lava = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bomb).GetSkillProfile(SkillRarity.Uncommon)!;
            var volcano = Spawn("LavaBombSpawnerController");
            // Each lump is a separate SkillProfile built from the same data, so three objects of
            // one category have to fit side by side.
            for (var lumps = 0; lumps < 3; lumps++)
                Assert.True(volcano.AddSkill(new SkillProfile(lava.GetProfileData()), out _));

            Assert.Equal(3, volcano.WeaponSkills.Count(static weapon => weapon.Skill is { Category: SkillCategory.Bomb }));
        });
    }

    /// <summary>
    /// Must be called inside Server.Run. The null-forgiving marks check nothing at run time, so a
    /// template without an inventory controller only fails where the caller uses the result.
    /// </summary>
    private static GameInventoryController Spawn(string template)
    {
        var made = Runtime.Current.Get<AssetDatabase>().Load<SceneObject>(template)!.Instantiate();
        Runtime.Current.Get<NetworkServer>().Spawn(made);
        return made.GetComponent<GameInventoryController>()!;
    }
}
