/*
 * Checks passives that work without any input: a shield that regrows, healing after a quiet time
 * and claws that strike by themselves. The tests let a HealthWorld tick up to just before and just
 * after a passive should act, and compare health or shield on the server. What a client shows is
 * read from the Audience component on its copy of the animal.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Tests.Health;

namespace Game.Match.Tests.Specials;

public sealed class PassiveTests
{
    private const string Passives = """
        <Template name="Armadillo" template="@Hero"><Audience/><ArmoredSkinController shieldValue="20" shieldCoolDown="1000"/></Template>
        <Template name="Starfish" template="@Hero"><AutoHealController/></Template>
        <Template name="Tiger" template="@Hero"><Audience/><AutoAttackController damage="30" cooldown="1" attackDelay="0.2" attackAnimationDelay="0.4"/></Template>
        <Template name="Wall" layer="Obstacle"><NetworkIdentity/><BoxCollider size="1 4 1"/></Template>
        """;

    [Fact]
    public void A_thick_skin_grows_back_a_while_after_it_broke()
    {
        using var world = new HealthWorld(clients: 1, more: Passives);
        var armadillo = world.Match.SpawnPlayer<HealthController>("Armadillo", world.Match.Clients[0]);
        world.Match.Ticks(15);
        Assert.Equal(0, armadillo.CurrentShield);

        world.Match.Ticks(10);
        Assert.Equal(20, armadillo.CurrentShield);
        Assert.Equal("bar 1s, +passive", Seen());

        // 25 is more than the shield of 20, so the skin breaks and its wait begins anew. The other
        // shield of 10 arrives during that wait, and the value of 10 after 30 more ticks shows
        // that the passive neither replaces it nor adds to it.
        world.Hurt(armadillo, 25);
        world.Match.Ticks(10);
        world.Server.Run(() => armadillo.SetShield(10, ChangeHealthOrigin.ShieldConsumable, infinite: false, skipSound: false, overrideAmount: false));
        world.Match.Ticks(30);
        Assert.Equal(10, armadillo.CurrentShield);
        Assert.Equal("bar 1s, bar 0s", Seen());

        // Reading also empties the log: the second expectation lacks the "+passive" of the first.
        string Seen() => world.Match.Clients[0].Find(armadillo).GetComponent<Audience>()!.Read();
    }

    [Fact]
    public void Who_is_left_alone_heals_by_himself()
    {
        using var world = new HealthWorld(clients: 1, more: Passives);
        var starfish = world.Spawn("Starfish");
        world.Hurt(starfish, 50);
        world.Match.Ticks(39);
        Assert.Equal(50, starfish.CurrentHealth);

        world.Match.Ticks(13);
        Assert.Equal(70, starfish.CurrentHealth);

        // Even one point of damage starts the wait again: 70 falls to 69 and stays there for 30
        // ticks, though healing was already under way.
        world.Hurt(starfish, 1);
        world.Match.Ticks(30);
        Assert.Equal(69, starfish.CurrentHealth);

        world.Match.Ticks(80);
        Assert.Equal(100, starfish.CurrentHealth);
        Assert.Null(world.Match.Clients[0].Find(starfish).GetComponent<AutoHealController>());
    }

    /// <summary>
    /// Just the first case costs health, 100 - 30 = 70. In the others the prey is out of reach,
    /// leaves before the blow lands, or stands behind a wall at 0.9.
    /// </summary>
    [Theory]
    [InlineData(1.5f, true, false, 70)]
    [InlineData(4, true, false, 100)]
    [InlineData(1.5f, false, false, 100)]
    [InlineData(1.5f, true, true, 100)]
    public void Claws_strike_an_opponent_who_stays_in_reach(float distance, bool stays, bool hasWall, int health)
    {
        using var world = new HealthWorld(clients: 1, more: Passives);
        world.Team(1);
        var tiger = world.Spawn("Tiger");
        world.Server.Run(() => GameCore.TeamManager!.AddPlayer("claws", tiger.NetId));
        if (hasWall)
            world.Match.Spawn<NetworkIdentity>("Wall", position: new Vector3(0, 0, 0.9f));

        var prey = world.Spawn(position: new Vector3(0, 0, distance));
        // Stops as soon as the server's tiger begins its attack, so that the prey can leave
        // between start and blow. Where no attack comes, the limit of 45 ticks ends the loop. It
        // reads the server's log, which leaves the client's complete for the check below.
        for (var waited = 0; waited < 45 && !world.Server.Run(() => tiger.GetComponent<Audience>()!.Read()).Contains("AutoAttack"); waited++)
            world.Match.Ticks(1);

        if (!stays)
            world.Server.Run(() => prey.Transform.Position = new Vector3(0, 0, 9));

        world.Match.Ticks(12);
        Assert.Equal(health, prey.CurrentHealth);
        var seen = world.Match.Clients[0].Find(tiger).GetComponent<Audience>()!.Read();
        // The number after "-ClawAttack" is 1 if the blow hit and 0 if the prey had gone. Out of
        // reach or behind the wall, the attack does not even begin.
        Assert.Equal(distance < 2 && !hasWall ? $"bar 2s, +ClawAttack, bar 1s, -ClawAttack {(stays ? 1 : 0)}" : "bar 2s", seen);
    }
}
