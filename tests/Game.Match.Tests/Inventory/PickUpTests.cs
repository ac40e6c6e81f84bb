/*
 * Checks how long a fighter needs to pick something up and whether its inventory takes the thing
 * at all. GetDroppableTicksToCollect gives the time, which depends on rarity, temporary boosts,
 * theft and PickupBoost components. CheckRaritySlot decides whether a skill may go in; for a worse
 * weapon it can first offer an exchange, which the owner then confirms with
 * ForceInventoryExchange.
 */
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Tests.Inventory;

public sealed class PickUpTests
{
    private const InventorySlotType Bow = InventorySlotType.FirstWeapon;

    [Theory]
    [InlineData("Bow", SkillRarity.Rare, 0, 108)]
    [InlineData("Bow", SkillRarity.Unique, 0, 216)]
    [InlineData("Bow", SkillRarity.Rare, 2, 27)]
    [InlineData("Trap", SkillRarity.None, 1, 75)]
    public void Boosts_shorten_the_time_it_takes(string skill, SkillRarity rarity, int boosts, int ticks)
    {
        using var world = new FighterWorld();
        var offered = world.New(skill, rarity);
        TemporaryPickupBoost? last = null;
        world.OnServer(fighter =>
        {
            // The first argument applies to the weapon, the second to the consumable. Two boosts
            // on a rare bow give 108 × 0.5 × 0.5 = 27 ticks; one on the trap gives 108 × 0.7 =
            // 75.6, cut to 75. The first boost ends by itself after 20 ticks, the second has no
            // end.
            for (var i = 0; i < boosts; i++)
                last = fighter.AddTemporaryPickupBoost(0.5f, 0.3f, i == 0 ? world.Match.Server.Tick + 20 : -1);
        });
        world.Match.Ticks(3);
        // The owner's client must reach the same time as the server, hence the ticks before the
        // comparison.
        Assert.Equal((ticks, ticks), Times());

        // Removes the last boost by hand. In the case with two, the first one runs out during the
        // ticks below, so both ways of ending are covered.
        if (last != null)
            world.OnServer(fighter => fighter.RemoveTemporaryPickupBoost(last));

        world.Match.Ticks(20);
        Assert.Equal((rarity == SkillRarity.Unique ? 216 : 108, rarity == SkillRarity.Unique ? 216 : 108), Times());

        (int, int) Times() => (world.OnServer(Time), world.OnOwner(Time));
        int Time(GameInventoryController fighter) => fighter.GetDroppableTicksToCollect(offered, DropOrigin.Death, 0);
    }

    /// <summary>A better bow replaces the fighter's own at once, a worse one only if the player asks for it.</summary>
    [Fact]
    public void A_full_slot_is_exchanged_for_something_better_or_on_request()
    {
        using var world = new FighterWorld();
        world.Add("Bow", SkillRarity.Uncommon);
        var better = world.New("Bow", SkillRarity.Rare);
        var worse = world.New("Bow", SkillRarity.Common);
        Assert.True(world.OnServer(fighter => fighter.CheckRaritySlot(better)));
        // With isHere false the worse bow is refused and no exchange is offered, as the owner's
        // check after three ticks shows. The same question without that argument is refused too,
        // but makes the offer.
        Assert.False(world.OnServer(fighter => fighter.CheckRaritySlot(worse, isHere: false)));
        world.Match.Ticks(3);
        Assert.False(world.Own.InventoryPossibleExchange(Bow));
        Assert.False(world.OnServer(fighter => fighter.CheckRaritySlot(worse)));
        world.Match.Ticks(3);
        Assert.True(world.Own.InventoryPossibleExchange(Bow));

        // The request comes from the owner and needs ticks to reach the server, where
        // CheckRaritySlot then accepts the same worse bow.
        world.OnOwner(static fighter => fighter.ForceInventoryExchange(Bow));
        world.Match.Ticks(3);
        Assert.True(world.OnServer(fighter => fighter.CheckRaritySlot(worse)));
        Assert.Equal("UncommonBow", world.Add(world.Fighter, worse));
        world.Match.Ticks(3);
        // Both the offer and the request must be cleared on both sides after the exchange, or the
        // next worse bow would go in without being asked for.
        Assert.All([world.Fighter, world.Own], static fighter => Assert.False(fighter.InventoryPossibleExchange(Bow) || fighter.InventoryForceExchange(Bow)));
    }

    [Fact]
    public void Full_pockets_stay_as_they_are()
    {
        using var world = new FighterWorld(clients: 0);
        // Two traps and two bandages fill their slots. A third is refused without offering an
        // exchange, unlike a worse weapon.
        world.Add("Trap");
        world.Add("Trap");
        world.Add("Bandage");
        world.Add("Bandage");
        Assert.False(world.OnServer(fighter => fighter.CheckRaritySlot(world.New("Trap"))));
        Assert.False(world.OnServer(fighter => fighter.CheckRaritySlot(world.New("Bandage"))));
        Assert.False(world.Fighter.InventoryPossibleExchange(InventorySlotType.FirstConsumable));
        Assert.Equal("refused", world.Add("Trap"));
    }

    /// <summary>A thief picks up the things that it has stolen itself faster.</summary>
    [Theory]
    [InlineData("Trap", DropOrigin.Steal, true, 54)]
    [InlineData("Trap", DropOrigin.Steal, false, 108)]
    [InlineData("Trap", DropOrigin.Death, true, 108)]
    [InlineData("Bow", DropOrigin.Steal, true, 108)]
    public void Stolen_things_are_taken_up_faster(string skill, DropOrigin origin, bool isOwn, int ticks)
    {
        using var world = new FighterWorld(clients: 0);
        var offered = world.New(skill, skill == "Bow" ? SkillRarity.Rare : SkillRarity.None);
        // The template's PickupBoostOnSteal of 0.5 halves 108 to 54. It takes a theft, the
        // fighter's own NetId as the thief, and something other than the bow; NetId + 1 stands for
        // another thief.
        Assert.Equal(ticks, world.OnServer(fighter => fighter.GetDroppableTicksToCollect(offered, origin, isOwn ? fighter.NetId : fighter.NetId + 1)));
    }

    [Fact]
    public void A_boost_that_is_added_later_counts_once_it_is_looked_for()
    {
        using var world = new FighterWorld(clients: 0);
        var offered = world.New("Trap");
        world.OnServer(fighter =>
        {
            // The fighter keeps the boosts it found earlier, so a component added now has no
            // effect until RefreshPickupBoostObservers looks again. Its function then sets the
            // time to 40.
            fighter.SceneObject.AddComponent<PickupBoost>().Setup(null, static _ => 40);
            Assert.Equal(108, fighter.GetDroppableTicksToCollect(offered, DropOrigin.Death, 0));
            fighter.RefreshPickupBoostObservers();
            Assert.Equal(40, fighter.GetDroppableTicksToCollect(offered, DropOrigin.Death, 0));
        });
    }
}
