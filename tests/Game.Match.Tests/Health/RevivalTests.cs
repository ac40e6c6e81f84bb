/*
 * Times how long a fallen character lasts and what brings it back. Most tests spawn the helpers,
 * call Fell to create the team and knock out a character at the origin, and then count ticks.
 * Alone, the fallen dies between 235 and 241 ticks after the fall; with a team mate at its side it
 * gets up between 110 and 125. The other tests set their limits around these two spans.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Tests.Health;

/// <summary>Uses the game's own characters: one lies at the origin, with or without others at its side.</summary>
public sealed class RevivalTests
{
    /// <summary>
    /// Near is close enough to help and Far is not. Negated, they place a third character on the
    /// opposite side.
    /// </summary>
    private static readonly Vector3 Near = new(0.9f, 0, 0);
    private static readonly Vector3 Far = new(20, 0, 0);

    [Fact]
    public void Who_lies_alone_bleeds_to_death()
    {
        using var world = new HealthWorld(clients: 1);
        // The team mate is too far away to help, but has to exist: without anyone left standing,
        // the fallen would die at once instead of bleeding.
        var fallen = Fell(world, world.SpawnCharacter(Far));
        var seen = world.Match.Clients[0].Find(fallen).GetComponent<RevivalController>()!;
        world.Match.Ticks(120);
        // The server and the client must agree on the percentage within 0.01.
        Assert.Equal(0.14f, world.Server.Run(() => fallen.GetComponent<RevivalController>()!.RevivePercentage), 0.01f);
        Assert.Equal(0.14f, world.Match.Clients[0].Run(() => seen.RevivePercentage), 0.01f);

        world.Match.Ticks(115);
        Assert.False(fallen.IsReallyDead());
        world.Match.Ticks(6);
        Assert.True(fallen.IsReallyDead());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_team_mate_at_ones_side_brings_one_back(bool isSecondHelping)
    {
        using var world = new HealthWorld();
        var helper = world.SpawnCharacter(Near);
        var other = world.SpawnCharacter(isSecondHelping ? -Near : Far);
        var fallen = Fell(world, helper, other);
        // Both cases use the same limits, so a second helper does not bring the fallen back before
        // tick 110.
        world.Match.Ticks(110);
        Assert.True(fallen.IsOnGround);
        world.Match.Ticks(15);
        Assert.Equal(2000, fallen.CurrentHealth);
        Assert.False(fallen.GetComponent<RevivalController>()!.IsHealing);

        // A revived player collides with others again.
        Assert.False(fallen.GetComponent<Engine.Physics.Collider>()!.IsTrigger);
    }

    [Fact]
    public void Who_gets_up_helps_the_team_mate_who_fell_while_helping()
    {
        using var world = new HealthWorld();
        var helper = world.SpawnCharacter(Far);
        // The third member stays far away and only keeps the team alive while the other two lie on
        // the ground.
        var fallen = Fell(world, helper, world.SpawnCharacter(-Far));
        world.Server.Run(() => helper.Transform.Position = Near);
        world.Match.Ticks(5);
        // The helper falls right beside the one being helped, so the two are still close enough
        // for help in the other direction.
        world.Hurt(helper, 9999);
        world.Match.Ticks(5);
        // Revived without a helper, since nobody else is near. The 130 ticks that follow leave
        // time for a complete revival by the one who got up.
        world.Server.Run(() => fallen.Revive(null));
        world.Match.Ticks(130);
        Assert.False(helper.IsDead());
    }

    /// <summary>The remaining time is also right while a team mate helps, and after that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_comes_back_sees_how_long_the_fallen_has_left(bool isHelped)
    {
        using var world = new HealthWorld();
        world.Team(3);
        var (fallen, helper) = (world.SpawnCharacter(Vector3.Zero), world.SpawnCharacter(isHelped ? Near : Far));
        world.Match.Ticks(4);
        world.Server.Run(() =>
        {
            foreach (var member in (HealthController[])[fallen, helper])
                GameCore.TeamManager!.AddPlayer("pack", member.NetId);
        });
        world.Hurt(fallen, 9999);
        world.Match.Ticks(60);
        // Help stops after half of the time, so the client that joins later has to learn a
        // remaining time that help has changed.
        if (isHelped)
            world.Server.Run(() => helper.Transform.Position = Far);

        world.Match.Ticks(60);
        world.Match.AddClient();
        world.Match.Ticks(10);
        var left = fallen.GetComponent<RevivalController>()!.TicksLeft;
        // About 130 ticks have passed since the fall. Without help, some 110 of the roughly 240
        // remain. With 60 ticks of help, far more are left.
        Assert.InRange(left, isHelped ? 440 : 90, isHelped ? 480 : 120);
        Assert.InRange(world.Match.Clients[0].Find(fallen).GetComponent<RevivalController>()!.TicksLeft, left - 6, left + 6);
    }

    [Fact]
    public void An_enemy_at_ones_side_helps_nobody()
    {
        using var world = new HealthWorld();
        var enemy = world.SpawnCharacter(Near);
        var fallen = Fell(world, world.SpawnCharacter(Far));
        // A few ticks more than someone alone survives, so an enemy neither revives the fallen nor
        // delays the death.
        world.Match.Ticks(245);
        Assert.True(fallen.IsReallyDead() && !enemy.IsDead());
    }

    [Fact]
    public void A_defibrillator_takes_over_from_where_help_is()
    {
        using var world = new HealthWorld();
        var helper = world.SpawnCharacter(Near);
        var item = world.Server.Run(() => helper.SceneObject.AddComponent<Defibrillator>());
        var fallen = Fell(world, helper);
        world.Match.Ticks(12);
        // After 12 ticks the item is already used, but the fallen still lies. After 22 he is up,
        // long before the 110 ticks that plain help takes at least, and Uses has stayed at 1.
        Assert.Equal((1, true), (item.Uses, fallen.IsOnGround));
        world.Match.Ticks(10);
        Assert.Equal((1, false), (item.Uses, fallen.IsOnGround));
    }

    /// <summary>Creates a team, and knocks out its newest member.</summary>
    private static HealthController Fell(HealthWorld world, params HealthController[] team)
    {
        var fallen = world.SpawnCharacter(Vector3.Zero);
        world.Match.Ticks(4);
        // The team must exist before the damage is dealt, or the character would die instead of
        // going down.
        world.Team(3, [fallen, .. team]);
        world.Hurt(fallen, 9999);
        // Makes sure that callers start with someone who lies on the ground.
        Assert.True(fallen.IsOnGround);
        return fallen;
    }
}
