/*
 * Checks which effects a status makes visible, and in which order. Tests add statuses to one
 * carrier, run the match for some ticks, and compare a line of what was shown: "+" for a
 * beginning, "-" for an end, and a name with a number for a stack. The ticks matter, because they
 * let statuses run out and reach the clients.
 */
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Tests.Status;

public sealed class EffectTests
{
    /// <summary>
    /// Mark can be held several times at once, while a later Look takes the place of the earlier
    /// one. Snow adds to the power and starts over when an enemy stacks it.
    /// </summary>
    private const string Statuses = """
        <TimedStatusBehaviour name='Mark' stackStrategy='AlwaysStack'/>
        <TimedStatusBehaviour name='Look'/>
        <StackStatusValueModifierStatusBehaviour name='Snow' statusValue='@Power' stackType='Snowball' resetOnEnemyStack='true'/>
        """;

    [Fact]
    public void Clients_show_what_begins_changes_and_ends()
    {
        using var world = new StatusWorld(Statuses);
        world.Add("Look", ticks: 20, effect: EffectType.Rage);
        world.Add("Look", ticks: 20, effect: EffectType.Rage);
        world.Add("Look", ticks: 2, effect: EffectType.Fury);
        world.Match.Ticks(5);
        // The second Rage shows nothing new. Fury replaces it, then ends after 2 of the 5 ticks.
        Assert.Equal("+Rage -Rage +Fury -Fury", world.Shown());
    }

    [Fact]
    public void An_effect_lasts_as_long_as_anything_that_causes_it()
    {
        using var world = new StatusWorld(Statuses + "<StackStatusValueModifierStatusBehaviour name='Fire' statusValue='@Power' stackStrategy='OverwriteSameSource'/>");
        world.Add("Fire", ticks: 3, source: 1, effect: EffectType.Flames);
        world.Add("Fire", ticks: 20, source: 2, effect: EffectType.Flames);
        world.Match.Ticks(10);
        // The first fire ended after 3 ticks, but no end is shown because the second source still
        // burns.
        Assert.Equal("+Flames +Flames", world.Shown());

        world.Match.Ticks(15);
        // At tick 25 both are over, and the end is shown once for the two beginnings.
        Assert.Equal("+Flames +Flames -Flames", world.Shown());
    }

    [Fact]
    public void Who_joins_a_running_match_sees_what_began_before()
    {
        using var world = new StatusWorld(Statuses);
        world.Add("Mark", effect: EffectType.Rage);
        world.Add("Mark", ticks: 1, effect: EffectType.Flames);
        world.Add("Snow", source: 9, value: 3);
        world.Match.Ticks(3);
        world.Match.AddClient();
        // The new client has the index 1, and shows nothing until Begin and some ticks have
        // passed.
        Assert.Equal("", world.Shown(client: 1));

        world.Begin();
        world.Match.Ticks(3);
        // Flames lasted one tick and ended before the client joined, so it is left out.
        Assert.Equal("+Rage Snowball:3", world.Shown(client: 1));
    }

    [Fact]
    public void A_host_shows_everything_once()
    {
        using var world = new StatusWorld(Statuses, clients: 0, host: true);
        world.Begin();
        world.Add("Mark", effect: EffectType.Rage);
        world.Add("Look", ticks: 2, effect: EffectType.Flames);
        world.Match.Ticks(5);
        // The host has no clients, so the display is read from the server's own carrier. Rage has
        // not ended and has no "-".
        Assert.Equal("+Rage +Flames -Flames", string.Join(' ', world.Carrier.GetComponent<StatusDisplay>()!.Heard));
    }

    [Fact]
    public void A_status_adds_up_until_an_enemy_of_its_source_goes_on()
    {
        using var world = new StatusWorld(Statuses);
        world.Begin();
        world.Match.Server.Run(() =>
        {
            GameCore.TeamManager!.AddPlayer("a", 1001);
            GameCore.TeamManager.AddPlayer("a", 1002);
            GameCore.TeamManager.AddPlayer("b", 1003);
        });
        world.Match.Ticks(1);
        Throw(1001);
        Throw(1002);
        Assert.Equal(4, world.Power());
        // The third thrower is in the other team, so the 4 is dropped and the stack restarts at 2
        // instead of growing to 6.
        Throw(1003);
        Assert.Equal(2, world.Power());
        world.Remove("Snow");
        Assert.Equal(0, world.Power());
        world.Match.Ticks(2);
        Assert.Equal("Snowball:2 Snowball:4 Snowball:2 Snowball:0", world.Shown());

        // Passes the thrower both as the source and as an attribute.
        void Throw(uint thrower) =>
            world.Add("Snow", ticks: null, thrower, EffectType.None, (StatusAttributes.Value, 2), (StatusAttributes.AttackerId, thrower));
    }
}
