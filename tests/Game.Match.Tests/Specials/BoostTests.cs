/*
 * Tests two boosts in a running match: fury, which a player gets by hurting another, and rage,
 * which he gets by being hurt. The tests spawn a hunter from one of the templates, deal damage,
 * let ticks pass and then ask the server for speed or cooldown, or the hunter's Audience for what
 * was shown. A second is 20 ticks, so the fury lasts 40.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Health;

namespace Game.Match.Tests.Specials;

public sealed class BoostTests
{
    private const string Boosted = """
        <Template name="Furious" template="@Hero"><Rigidbody/><MovementController speed="4"/><Audience/><FuryNetworkController effectType="Fury"/></Template>
        <Template name="Raging" template="@Furious"><RageNetworkController effectType="Rage"/></Template>
        """;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_hurts_a_player_runs_faster_for_two_seconds(bool host)
    {
        using var world = new HealthWorld(clients: host ? 0 : 1, host: host, more: Boosted);
        var hunter = world.Spawn("Furious");
        var prey = world.Spawn();
        // The crate is no player, so hurting it must leave the speed at 4.
        var crate = world.Spawn("Crate");
        world.Hurt(crate, 10, hunter);
        world.Match.Ticks(5);
        Assert.Equal(4, Speed());

        world.Hurt(prey, 10, hunter);
        world.Match.Ticks(10);
        Assert.Equal(6, Speed());

        world.Hurt(prey, 10, hunter);
        // By now 47 ticks have passed since the first hit but 37 since the second, so the speed is
        // still 6 only if the second hit started the 40 ticks anew. The next 8 make it 45.
        world.Match.Ticks(37);
        Assert.Equal(6, Speed());

        world.Match.Ticks(8);
        Assert.Equal(4, Speed());
        // The single "-Fury" shows that a renewed boost ends only once.
        var seen = (host ? hunter : world.Match.Clients[0].Find(hunter)).GetComponent<Audience>()!.Read();
        Assert.Equal("+Fury, bar 2s, +Fury, bar 2s, -Fury", seen);

        float Speed() => world.Server.Run(() => hunter.GetComponent<MovementController>()!.Speed);
    }

    [Fact]
    public void Nobody_rages_on_when_he_is_dead()
    {
        using var world = new HealthWorld(clients: 1, more: Boosted);
        var hunter = world.Spawn("Raging");
        world.Hurt(hunter, 10);
        world.Match.Ticks(5);
        world.Hurt(hunter, 100_000);
        world.Match.Ticks(5);
        var seen = world.Match.Clients[0].Find(hunter).GetComponent<Audience>()!.Read();
        // Only the first and the last entry are compared, since others, such as those of the bar,
        // may stand between them.
        Assert.Equal(("+Rage", "-Rage"), (seen.Split(", ")[0], seen.Split(", ")[^1]));
    }

    [Fact]
    public void A_use_is_ready_sooner_once_and_the_one_after_the_boost_is_not()
    {
        using var world = new HealthWorld(more: Boosted);
        var hunter = world.Spawn("Raging");
        var inventory = hunter.GetComponent<GameInventoryController>()!;
        var boost = hunter.GetComponent<RageNetworkController>()!;
        const InventorySlotType Bow = InventorySlotType.FirstWeapon;
        Assert.Equal(100, Cooldown());

        world.Hurt(hunter, 10);
        world.Match.Ticks(5);
        Assert.Equal(50, Cooldown());
        Assert.Equal(100, world.Server.Run(() => boost.ApplyCooldownReduction(InventorySlotType.Special, 0, 100)));

        world.Match.Ticks(40);
        Assert.Equal(50, Cooldown());

        // The reduction belongs to the number of the use and not to the moment of asking: the same
        // use still gets 50 after 45 ticks, and the next one gets 100.
        world.Server.Run(() => inventory.IncrementUsedSkillId(Bow));
        Assert.Equal(100, Cooldown());

        float Cooldown() => world.Server.Run(() => boost.ApplyCooldownReduction(Bow, inventory.GetSkillUsedId(Bow), 100));
    }
}
