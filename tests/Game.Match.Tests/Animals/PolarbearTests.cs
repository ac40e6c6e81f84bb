/*
 * Tests the polar bear's snowballs and the ice that makes it faster with every hit. The snowballs
 * are thrown through the special, once also through GameInputHolder as a player's stick would do
 * it, and the tests look at damage, pace, stun and what the clients draw. For the ice, hits are
 * delivered straight to a foe, so that no weapon has to be aimed.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Animals;

public sealed class PolarbearTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_second_snowball_freezes_whom_the_first_one_has_chilled(bool host)
    {
        // The first foe stands where the ball comes down, the second below its path and the third
        // off to the side. Only the first is hurt, so the ball passes over whoever is in between.
        using var match = new SpecialMatch("Polarbear", host, new Vector3(9.5f, 0, 0), new Vector3(5, 0, 0), new Vector3(0, 0, 10));
        var movement = match.Foes[0].GetComponent<MovementController>()!;
        Assert.True(match.Use());
        match.World.Ticks(30);
        Assert.All(match.Spectators, static side => Assert.Single(side.Run(static () => Runtime.Current.Scenes.FindAll<SnowballProjectileRenderer>())));
        Assert.Equal([true, false, false], match.AreHurt);
        // The first ball only chills: the foe is slowed by 6 but can still move.
        Assert.Equal(-6, match.PaceOf(match.Foes[0]));
        Assert.False(IsFrozen());

        // The second throw follows without a cooldown reset, and a third is refused right after
        // it, so the bear has two balls at hand. The second has to land while the chill lasts.
        Assert.True(match.Use());
        match.World.Ticks(28);
        Assert.True(IsFrozen());
        Assert.False(match.Use());
        match.World.Ticks(110);
        Assert.False(IsFrozen());
        Assert.Equal(0, match.PaceOf(match.Foes[0]));
        Assert.All(match.Spectators, side => Assert.Equal(2, match.Shown(side).Count(static shown => shown == "+Snowball 260")));
        match.AssertNothingLeft();

        bool IsFrozen() => match.OnServer(() => movement.IsLockedStunOnTick(GameCore.Tick));
    }

    [Fact]
    public void Only_its_victims_see_red_where_a_snowball_comes_down()
    {
        using var match = new SpecialMatch("Polarbear", foes: new Vector3(9.5f, 0, 0));
        match.LookOn();
        Assert.True(match.Use());
        match.World.Ticks(12);
        Assert.Equal([1, 0], match.World.Clients.Select(static side => side.Run(static () =>
        {
            var rim = new MaterialPropertyBlock();
            // Single also checks that each client shows exactly one hint.
            Runtime.Current.Scenes.FindAll<GroundHint>().Single().GetPropertyBlock(rim);
            // Y is the green part of the colour, which is 0 in pure red. The first client gets 1
            // and the second, which sees red, gets 0; a missing colour gives -1 and so fails the
            // test.
            return rim.TryGetVector(ShaderProperty.ToId("_Color"), out var color) ? color.Y : -1;
        })));
    }

    [Fact]
    public void It_throws_when_the_stick_is_let_go()
    {
        using var match = new SpecialMatch("Polarbear", foes: new Vector3(0, 0, 12));
        var holder = match.Player.Run(() => new GameInputHolder { Behaviour = match.Player.Find(match.Animal).GetComponent<GameInputController>() });
        var first = Throw();
        match.World.Ticks(30);
        // The second throw must take as many ticks as the first, so no state may be left in the
        // holder that delays or hastens it.
        Assert.Equal(first, Throw());

        int Throw()
        {
            var before = match.Shown(match.Player).Count;
            match.Player.Run(() => holder.GenericAimInput(Vector2.UnitX, InventorySlotType.Special, isCancelling: false, canUse: true));
            match.World.Ticks(5);
            match.Player.Run(() =>
            {
                // Letting go means two calls in the same run: the aiming stops, and then the
                // actual use is entered with its direction.
                holder.AddStopGenericAimingInput(InventorySlotType.Special, cancelled: false);
                holder.GenericInput(Vector2.UnitX, InventorySlotType.Special, canceled: false);
            });
            // Counts the ticks from letting go until the player's side shows something new. The
            // limit keeps a throw that never comes from looping forever; the result is 41 then.
            for (var ticks = 1; ; ticks++)
            {
                match.World.Ticks(1);
                if (match.Shown(match.Player).Count > before || ticks > 40)
                    return ticks;
            }
        }
    }

    /// <summary>The bear gets at most three layers of ice, which melt after a while.</summary>
    [Fact]
    public void Every_hit_makes_it_faster()
    {
        using var match = new SpecialMatch("Polarbear", foes: new Vector3(6, 0, 0));
        var paces = new List<float>();
        for (var hit = 0; hit < 4; hit++)
        {
            // Each hit gets its own number, from 1 to 4, and 10 ticks pass before the pace is
            // read.
            match.OnServer(() => HitDelivery.Deliver(match.Foes[0].SceneObject, new HitData(
                match.Animal.NetId, hit + 1, 100, 0, Vector3.UnitX, Vector3.Zero, 0, SkillCategory.Gun, SkillSubCategory.GunCann, IsCritical: false, StatusShootArray: null)));
            match.World.Ticks(10);
            paces.Add(match.PaceOf(match.Animal));
        }

        // Each of the first three hits adds 1 to the pace, while the fourth finds the bear at its
        // limit and adds nothing.
        Assert.Equal([1, 2, 3, 3], paces);
        // With no further hit for 100 ticks, all the layers must be gone and the pace back at 0.
        match.World.Ticks(100);
        Assert.Equal(0, match.PaceOf(match.Animal));
        match.AssertNothingLeft();
    }
}
