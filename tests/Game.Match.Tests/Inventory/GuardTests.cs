/*
 * Checks inventories that no player owns: a guard whose second weapon can change, what a dying
 * guard drops, and a volcano that holds lava bombs. Each test spawns the object in a FighterWorld,
 * acts on the server, and reads the result from the sides, the ground or the slots.
 */
using Game.Match.Animals;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Tests.Inventory;

public sealed class GuardTests
{
    [Fact]
    public void A_guards_arms_are_known_to_all_whenever_they_come()
    {
        // One client and the server make two sides, hence two expected values at first and three
        // after AddClient.
        using var world = new FighterWorld();
        var guard = (GuardInventoryController)world.Spawn("Guard");
        world.Match.Server.Run(() => guard.ChangeBehaviour(SkillCategory.Spear));
        world.Match.Ticks(4);
        Assert.Equal([SkillCategory.Spear, SkillCategory.Spear], Seconds());

        // The newcomer joins after the change to the spear, so it must learn the present weapon
        // from the state it receives on joining.
        world.AddClient();
        Assert.Equal([SkillCategory.Spear, SkillCategory.Spear, SkillCategory.Spear], Seconds());

        world.Match.Server.Run(() => guard.ChangeBehaviour(SkillCategory.Bow));
        world.Match.Ticks(4);
        Assert.Equal([SkillCategory.Bow, SkillCategory.Bow, SkillCategory.Bow], Seconds());
        // The spear's slot must be gone from the lookup by category too, not just from
        // SecondWeaponSkill.
        Assert.All(world.Match.Sides, side => Assert.Empty(side.Find(guard).GetSlotsWithCategory(SkillCategory.Spear)));

        IEnumerable<SkillCategory> Seconds() => world.Match.Sides.Select(side => side.Find(guard).SecondWeaponSkill);
    }

    /// <summary>The killer can use a bow, a bomb and a gun.</summary>
    [Theory]
    [InlineData("guard", true, "Bow Gun Spear")]
    [InlineData("guard_unique", true, "Bow|Gun")]
    [InlineData("guard_unique", false, "Bow|Gun|Spear")]
    public void A_unique_guard_leaves_one_weapon_that_its_killer_can_use(string character, bool hasKiller, string left)
    {
        using var world = new FighterWorld(clients: 0);
        var guard = (GuardInventoryController)world.Spawn("Guard");
        // No spear asset exists, so a bow's profile gets another category. Init follows the change
        // so that the profile takes up the new data, and NameOf then gives "Spear".
        var spear = world.New("Bow", SkillRarity.Common);
        spear.SkillData.Set((byte)SkillCategory.Spear, NetworkDataType.Category);
        spear.Init();
        world.Match.Server.Run(() =>
        {
            guard.GetComponent<PlayerController>()!.SetupProfile(new PlayerProfile("Guard", "1", character));
            guard.ChangeBehaviour(SkillCategory.Spear);
            world.Fighter.AddFourthWeapon(FighterWorld.Load<BaseSkillBehaviour>("SpearStyle")!); // a fourth weapon does not add to the usable kinds
        });
        // ChangeBehaviour has to come before this, as it makes room for the spear. The empty
        // result shows that the three weapons lie in separate slots and none displaced another.
        foreach (var skill in new[] { world.New("Bow", SkillRarity.Common), spear, world.New("Gun", SkillRarity.Common) })
            Assert.Equal("", world.Add(guard, skill));

        world.Match.Server.Run(() => guard.OnDied(hasKiller ? world.Fighter.SceneObject : null, ChangeHealthOrigin.DamageBow));
        // Sorting makes the result independent of the order in which the drops are found. The
        // whole string must equal one alternative, so "Bow|Gun" accepts one bow or one gun, but
        // not both.
        var found = string.Join(' ', world.Booty.Select(static booty => FighterWorld.NameOf(booty.SkillProfile)).Order(StringComparer.Ordinal));
        Assert.Contains(found, left.Split('|'));
    }

    [Fact]
    public void A_volcano_has_three_places_for_lava()
    {
        using var world = new FighterWorld(clients: 0);
        var volcano = world.Spawn("Volcano");
        // An empty result for the third bomb too shows that none replaced an earlier one.
        for (var i = 0; i < 3; i++)
            Assert.Equal("", world.Add(volcano, world.New("Bomb", SkillRarity.Common)));

        Assert.Equal("2:Bomb 3:Bomb 4:Bomb", FighterWorld.Held(volcano));
    }
}
