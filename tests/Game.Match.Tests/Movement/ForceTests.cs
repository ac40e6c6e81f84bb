/*
 * Checks how dashes, knock-backs and glides move a character on the server, on its owner's client
 * and on clients that only watch. Most tests start a small match without an arena, apply a force
 * on the server, let ticks pass and compare the copies on the sides. A force of 18 should carry a
 * character 3 units, since a sixth of its length becomes distance. Watcher records the forces that
 * a copy reports for drawing, and ForcePrediction is also tested by itself. Delays and losses are
 * set for each test, because many errors would show only on a poor connection.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Platform.Geometry;

namespace Game.Match.Tests.Movement;

public sealed class ForceTests
{
    /// <summary>A force moves the character by a sixth of its length. The last bit is missing, since it is too small for a tick.</summary>
    [Theory]
    [InlineData(MovementForceType.Dash, 0, 3)]
    [InlineData(MovementForceType.KnockBack, 0, 3)]
    [InlineData(MovementForceType.Dash, LockOrigin.Stun, 0)]
    [InlineData(MovementForceType.KnockBack, LockOrigin.Stun, 3)]
    [InlineData(MovementForceType.KnockBack, LockOrigin.ImmunitySpecial, 0)]
    public void A_force_carries_the_character_on_all_sides_unless_a_lock_holds_it(MovementForceType type, LockOrigin origin, float way)
    {
        using var match = new MovementMatch(players: 2, new NetworkConditions { Delay = 0.04 }, arena: NoArena);
        var (character, server) = (match.Characters[0], match.World.Server);
        // Unknown stands for no lock here. The other cases show that a stun holds back a dash but
        // not a knock-back, while ImmunitySpecial stops a knock-back.
        if (origin != LockOrigin.Unknown)
        {
            server.Run(() => character.LockMovement(origin, ticksToLock: -1, server.Tick));
            // These ticks give the lock time to reach the clients before the force does.
            match.World.Ticks(6);
        }

        var start = character.Transform.Position;
        server.Run(() => character.AddSyncForce(new Vector3(18, 0, 0), server.Tick, type));
        match.World.Ticks(40);
        // The start was read from the server's copy, so this also finds a client that was already
        // in another place.
        foreach (var side in match.World.Sides)
            Assert.Equal(way, side.Find(character).Transform.Position.X - start.X, 0.1f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.08)]
    [InlineData(0.17)]
    public void Who_stands_still_sees_itself_where_it_was_knocked_to(double delay)
    {
        using var match = new MovementMatch(players: 1, new NetworkConditions { Delay = delay, Loss = 0.2 }, arena: NoArena);
        var (character, server) = (match.Characters[0], match.World.Server);
        var own = match.World.Clients[0].Find(character);
        // With a fifth of the traffic lost, one knock might get through by luck. Eight in a row
        // make a loss likely, and since positions are compared after each, an error cannot hide
        // behind later corrections.
        for (var i = 0; i < 8; i++)
        {
            server.Run(() => character.AddSyncForce(new Vector3(0, 0, 18), server.Tick, MovementForceType.KnockBack));
            // Sixty ticks are three seconds, enough for the flight to end and for the owner's copy
            // to settle.
            match.World.Ticks(60);
            Assert.Equal(character.Transform.Position.Z, own.Transform.Position.Z, 0.035f);
        }
    }

    /// <summary>The force reaches clients in the middle of the flight. They catch up with it, and do not begin it anew.</summary>
    [Fact]
    public void Nobody_sees_a_character_fly_farther_than_it_was_knocked()
    {
        using var match = new MovementMatch(players: 2, new NetworkConditions { Delay = 0.22 }, arena: NoArena, register: static character => character.AddComponent<Watcher>());
        var (character, server) = (match.Characters[0], match.World.Server);
        var start = character.Transform.Position.X;
        var farthest = start;
        server.Run(() => character.AddSyncForce(new Vector3(18, 0, 0), server.Tick, MovementForceType.KnockBack));
        // The place is read before each tick, not just at the end, because a copy that flew too
        // far and was then put back would end up in the right place. The maximum keeps such an
        // overshoot.
        match.World.Ticks(40, () =>
        {
            foreach (var client in match.World.Clients)
                farthest = MathF.Max(farthest, client.Run(() => client.Find(character).GetComponent<Watcher>()!.Place.X));
        });
        // 18 / 6 = 3. The comparison works both ways, so it also fails if no client sees the full
        // distance.
        Assert.Equal(3, farthest - start, 0.1f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_sees_somebody_turn_round_because_another_one_moves_him(bool isPulled)
    {
        using var match = new MovementMatch(players: 2, new NetworkConditions { Delay = 0.17 }, arena: NoArena);
        var (character, server) = (match.Characters[0], match.World.Server);
        // Walking along X makes the character face that way. It then stops and rests, so that only
        // the push can turn it afterwards.
        match.Steer(0, Vector2.UnitX);
        match.World.Ticks(10);
        match.Steer(0, null);
        match.World.Ticks(15);
        server.Run(() =>
        {
            // Both ways move it 3 units backwards, the glide directly and the force as -18 / 6.
            // Forward.X must stay 1 on all sides, where a character that turned into its movement
            // would have -1.
            if (isPulled)
                character.SyncGlide(new Vector3(-3, 0, 0), ticks: 20);
            else
                character.AddSyncForce(new Vector3(-18, 0, 0), server.Tick, MovementForceType.KnockBack);
        });
        match.World.Ticks(40);
        Assert.All(match.World.Sides, side => Assert.Equal(1, side.Find(character).Transform.Forward.X, 0.01f));
    }

    /// <summary>The pull lasts longer than a wrong prediction is tolerated.</summary>
    [Fact]
    public void Who_is_pulled_on_a_slow_line_sees_itself_glide_without_leaps()
    {
        using var match = new MovementMatch(players: 1, new NetworkConditions { Delay = 0.25 }, arena: NoArena);
        var own = match.World.Clients[0].Find(match.Characters[0]);
        match.World.Server.Run(() => match.Characters[0].SyncGlide(new Vector3(0, 0, 3), ticks: 20));
        var last = own.Transform.Position.Z;
        match.World.Ticks(60, () =>
        {
            // A glide of 3 units in 20 ticks makes 0.15 a tick on average. The upper bound leaves
            // room to catch up after the delay, but not for a leap over the whole way, and the
            // lower one forbids sliding back.
            Assert.InRange(own.Transform.Position.Z - last, -0.01f, 0.5f);
            last = own.Transform.Position.Z;
        });
        // last was read before the final tick, so the owner's copy must have arrived by then.
        Assert.Equal(match.Characters[0].Transform.Position.Z, last, 0.01f);
    }

    /// <summary>For instance by an animal that runs into him. The server has no input of his to which the new place would belong.</summary>
    [Fact]
    public void Who_has_just_stopped_soon_sees_that_somebody_has_moved_him()
    {
        using var match = new MovementMatch(players: 1, new NetworkConditions { Delay = 0.03 }, arena: NoArena);
        var (character, own) = (match.Characters[0], match.World.Clients[0].Find(match.Characters[0]));
        match.World.Ticks(80);
        match.Steer(0, Vector2.UnitX);
        match.World.Ticks(12);
        match.Steer(0, null);
        match.World.Ticks(2);
        // The character walked along X and is moved along Z, so the difference in Z comes from
        // this move alone. It is 2 units, far more than the tolerance below.
        match.World.Server.Run(() => character.SyncState(new PlayerState(character.Transform.Position + 2 * Vector3.UnitZ, match.World.Server.Tick, isMoving: false)));
        match.World.Ticks(12);
        Assert.Equal(character.Transform.Position.Z, own.Transform.Position.Z, 0.1f);
    }

    [Fact]
    public void Knock_backs_are_refused_while_locked_and_grow_by_what_amplifies_them()
    {
        using var match = new MovementMatch(players: 1, arena: NoArena);
        var (character, server) = (match.Characters[0], match.World.Server);
        var start = character.Transform.Position.Z;
        server.Run(() =>
        {
            // The lock is released before any tick runs. The hit must therefore be refused at the
            // moment it arrives, since a force that was merely held back would move the character
            // in the ticks that follow.
            character.AddKnockBackLock();
            character.OnReceiveHit(new HitData { HitId = 1, Direction = Vector3.UnitZ, KnockBackForce = 12 });
            character.RemoveKnockBackLock();
        });
        match.World.Ticks(20);
        // No tolerance is needed, as nothing has moved the character along Z.
        Assert.Equal(start, character.Transform.Position.Z);

        server.Run(() =>
        {
            // The amplifier's 6 is added to the hit's 12, and 18 / 6 gives the 3 units expected
            // below. Without it the character would move only 2.
            character.SceneObject.AddComponent<Slide>();
            character.OnReceiveHit(new HitData { HitId = 2, Direction = Vector3.UnitZ, KnockBackForce = 12 });
        });
        match.World.Ticks(40);
        Assert.Equal(start + 3, character.Transform.Position.Z, 0.1f);
    }

    [Fact]
    public void What_comes_late_for_the_owner_happens_as_if_it_had_come_in_time()
    {
        using var match = new MovementMatch(players: 2, new NetworkConditions { Delay = 0.2 }, arena: NoArena);
        var (inTime, late) = (match.World.Clients[0], match.World.Clients[1]);
        match.Steer(0, Vector2.UnitX);
        match.Steer(1, Vector2.UnitX);
        match.World.Ticks(10);
        var starts = Positions();
        var tick = inTime.Tick;
        // Each client applies the same dash to its own character, for the same tick. The first
        // gets it one tick ahead, the second only after four more ticks have passed and has to
        // make up for them.
        inTime.Run(() => inTime.Find(match.Characters[0]).AddForce(new Vector3(0, 0, 12), tick + 1, MovementForceType.Dash));
        match.World.Ticks(4);
        late.Run(() => late.Find(match.Characters[1]).AddForce(new Vector3(0, 0, 12), tick + 1, MovementForceType.Dash));
        match.World.Ticks(1);
        var ends = Positions();
        // Without this check, two dashes that both did nothing would count as equal.
        Assert.True(ends[0].Z - starts[0].Z > 0.5f);
        // The characters stand in different places, so the ways they went are compared and not
        // their positions.
        Assert.Equal(0, Vector3.Distance(ends[0] - starts[0], ends[1] - starts[1]), 0.0001f);

        // Each position comes from the client that owns the character, where the dash was applied.
        Vector3[] Positions() => [inTime.Find(match.Characters[0]).Transform.Position, late.Find(match.Characters[1]).Transform.Position];
    }

    [Fact]
    public void On_a_copy_that_only_shows_its_character_all_forces_reach_those_who_draw_it()
    {
        const int pushes = 12;
        using var match = new MovementMatch(
            players: 2, new NetworkConditions { Delay = 0.04, Loss = 0.2 }, arena: NoArena, register: static character => character.AddComponent<Watcher>());
        var (character, server) = (match.Characters[0], match.World.Server);
        for (var i = 0; i < pushes; i++)
        {
            server.Run(() => character.AddSyncForce(new Vector3(12, 0, 0), server.Tick, MovementForceType.KnockBack));
            match.World.Ticks(15);
        }

        var viewer = match.World.Clients[1].Find(character).GetComponent<Watcher>()!;
        // Each push of 12 adds 12 / 6 = 2 units, so twelve make 24. The tolerance of 1 is half a
        // push: rounding may add up, but a single lost or doubled push fails.
        Assert.Equal(2 * pushes, viewer.Predicted.X, 1f);
        // The owner's client moves its character itself. A force reported there as well would be
        // drawn twice.
        Assert.Equal(Vector2.Zero, match.World.Clients[0].Find(character).GetComponent<Watcher>()!.Predicted);
    }

    /// <summary>A client that meets the character later does not know that it cannot be knocked back.</summary>
    [Fact]
    public void A_refused_knock_back_is_not_shown()
    {
        using var match = new MovementMatch(players: 2, arena: NoArena, register: static character => character.AddComponent<Watcher>());
        var (character, server) = (match.Characters[0], match.World.Server);
        server.Run(() =>
        {
            // The lock exists only while the force is added, so the watching client can learn of
            // the refusal only by not being told of the force.
            character.AddKnockBackLock();
            character.AddSyncForce(new Vector3(12, 0, 0), server.Tick, MovementForceType.KnockBack);
            character.RemoveKnockBackLock();
        });
        match.World.Ticks(10);
        Assert.Equal(Vector2.Zero, match.World.Clients[1].Find(character).GetComponent<Watcher>()!.Predicted);
    }

    [Fact]
    public void Prediction_shows_forces_that_are_due_but_not_yet_in_the_shown_position()
    {
        var prediction = new ForcePrediction();
        // The second coordinate repeats the tick, so that a sum reveals which forces it contains.
        // The ticks are out of order because the result must not depend on the order of arrival.
        foreach (var tick in (int[])[99, 95, 100, 98, 101])
            prediction.AddForce(new Vector2(1, tick), tick);

        prediction.UpdatePrediction(currentTick: 100, lerp: 2);
        // With a lerp of 2, the forces of the last two ticks count: 99 + 100 = 199. Those of 95
        // and 98 are already in the shown position, and 101 is not yet due.
        Assert.Equal(new Vector2(2, 199), prediction.PredictedDisplacement);
        prediction.UpdatePrediction(currentTick: 101, lerp: 2);
        // One tick later the window has moved on: 99 drops out, 101 comes in, and 100 + 101 = 201.
        Assert.Equal(new Vector2(2, 201), prediction.PredictedDisplacement);
    }

    /// <summary>
    /// Passed as the arena by tests that need none, so nothing is built that could stop a
    /// character.
    /// </summary>
    private static void NoArena()
    {
    }

    private sealed class Slide : Behaviour, IKnockbackAmplifier
    {
        public float KnockbackAmplifier => 6;
    }

    private sealed partial class Watcher : Behaviour, IMovement
    {
        private readonly ForcePrediction _forces = new();

        /// <summary>
        /// The sum of all reported forces. Unlike the displacement in _forces it does not shrink as
        /// time passes, so tests can compare it after the flight.
        /// </summary>
        public Vector2 Predicted { get; private set; }

        /// <summary>Where the character is drawn in the present tick.</summary>
        public Vector2 Place
        {
            get
            {
                // The prediction is brought up to date on each read, as it depends on the current
                // tick. Tick and Lerp belong to the current runtime, so callers must read Place
                // inside the Run of the side that owns this copy.
                _forces.UpdatePrediction(GameCore.Tick, GameCore.Lerp);
                return Transform.Position.ToVector2() + _forces.PredictedDisplacement;
            }
        }

        public void AddPredictedForce(Vector2 force, int tick)
        {
            // The force goes to both records: the running total for counting, and the prediction,
            // which needs the tick to know when it is due.
            Predicted += force;
            _forces.AddForce(force, tick);
        }

        public void OnForceAdded(Vector3 force, MovementForceType forceType)
        {
        }

        public void OnStartMoving()
        {
        }

        public void OnStopMoving()
        {
        }
    }
}
