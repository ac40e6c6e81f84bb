/*
 * Tests the record of past positions that lets the server answer where an object was at an earlier
 * tick. The tests run on a server world inside its entered runtime, move an object, play ticks to
 * fill the record and then query it. Without forceTick the answer is limited to the recent past,
 * or to the present on a host, while forceTick reaches further back.
 */
using System.Numerics;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Tests.Movement;

public sealed class TimeMachineTests
{
    [Fact]
    public void It_answers_where_the_object_was_within_what_compensation_allows()
    {
        using var world = new MatchWorld(clients: 0);
        using var scope = world.Server.Runtime.Enter();
        var past = new SceneObject("Runner").AddComponent<TimeMachineTransformController>();
        // X follows the tick number, so that each recorded position tells when it was taken.
        world.Server.Core.GameLoop.AddObserver(new Simulation.Ticker(() => past.Transform.Position = new Vector3(world.Server.Tick, 0, 0)));
        world.Ticks(200);
        var now = world.Server.Tick;
        // The record may be taken before or after the object moves within a tick. The difference
        // is measured here instead of being assumed.
        var offset = past.GetPosition(now, forceTick: false).X - now;

        // With now at 200, asking for tick 170 gives tick 193, as only 7 ticks back are allowed.
        // Forced, it gives 170, and the limit is 80 ticks.
        Assert.Equal(now - 7 + offset, past.GetPosition(now - 30, forceTick: false).X);
        Assert.Equal(now - 30 + offset, past.GetPosition(now - 30, forceTick: true).X);
        Assert.Equal(now - 80 + offset, past.GetPosition(now - 300, forceTick: true).X);
        Assert.Equal(now + offset, past.GetPosition(now + 5, forceTick: false).X);

        past.SetStateTransform(now - 3, forceTick: false);
        Assert.Equal(now - 3 + offset, past.Transform.Position.X);
        past.ResetStateTransform();
        // The reset brings back the object's real present position, so no offset applies.
        Assert.Equal(now, past.Transform.Position.X);
    }

    [Fact]
    public void A_loop_that_steps_back_rewrites_what_came_after()
    {
        using var world = new MatchWorld(clients: 0);
        using var scope = world.Server.Runtime.Enter();
        var past = new SceneObject("Runner").AddComponent<TimeMachineTransformController>();
        world.Ticks(5);
        past.Transform.Position = new Vector3(1, 0, 0);
        world.Server.Core.GameLoop.Tick += 100;
        world.Ticks(3);
        Assert.Equal(Vector3.UnitX, past.GetPosition(world.Server.Tick, forceTick: false));
        // Seven ticks back lies in the stretch that the counter jumped over, so the answer is the
        // position recorded before the jump.
        Assert.Equal(Vector3.Zero, past.GetPosition(world.Server.Tick - 7, forceTick: false));
    }

    /// <summary>The host's own player sees the present, without any delay. Its bots use the past, to react as late as other players.</summary>
    [Fact]
    public void A_server_with_a_client_of_its_own_tells_of_the_past_only_when_asked_for_it()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        using var scope = world.Server.Runtime.Enter();
        var past = new SceneObject("Runner").AddComponent<TimeMachineTransformController>();
        world.Ticks(5);
        past.Transform.Position = Vector3.One;
        // No tick has been played since the move, so the record still holds only zero. The
        // unforced answer has to come from the present position.
        Assert.Equal(Vector3.One, past.GetPosition(1, forceTick: false));
        Assert.Equal(Vector3.Zero, past.GetPosition(1, forceTick: true));
    }
}
