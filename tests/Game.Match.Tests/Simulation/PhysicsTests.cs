/*
 * Checks how many physics steps a tick makes and which observers hear them. The tests run a server
 * without clients, and Replay asks for further steps through PendingPhysicsStep while it logs the
 * calls before and after each one.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Simulation;

namespace Game.Match.Tests.Simulation;

public sealed class PhysicsTests
{
    [Fact]
    public void A_tick_is_one_step_unless_someone_has_more_to_replay()
    {
        using var world = new MatchWorld(clients: 0);
        var body = world.Server.Run(static () =>
        {
            var made = new SceneObject("Body").AddComponent<Rigidbody>();
            made.AddComponent<SphereCollider>();
            made.Velocity = new Vector3(1, 0, 0);
            return made;
        });
        world.Ticks(1);
        // At a speed of 1 the distance equals the time simulated, so one step is 0.05 seconds.
        Assert.Equal(0.05f, body.Transform.Position.X, 4);

        var replay = new Replay { StepsLeft = 3 };
        world.Server.Core.GamePhysics.AddObserver(replay);
        world.Ticks(1);
        // The three steps asked for include the regular one: 0.05 + 3 * 0.05 = 0.2.
        Assert.Equal(0.2f, body.Transform.Position.X, 4);
        Assert.Equal("before after before after before after", string.Join(' ', replay.Heard));
    }

    [Fact]
    public void An_observer_that_leaves_during_a_step_is_called_until_the_tick_ends()
    {
        using var world = new MatchWorld(clients: 0);
        var physics = world.Server.Core.GamePhysics;
        var replay = new Replay { StepsLeft = 2 };
        // Leaves after the first step with one still pending. That step is made and heard all the
        // same, but the two later ticks are silent.
        replay.OnFirstStep = () => physics.RemoveObserver(replay);
        physics.AddObserver(replay);
        world.Ticks(3);
        Assert.Equal("before after before after", string.Join(' ', replay.Heard));
        Assert.Equal((7, 7), (physics.GetNextPhysicSimulation(7), physics.GetPreviouslyPhysicSimulation(7)));
    }

    private sealed class Replay : IGamePhysicsObserver
    {
        public int StepsLeft { get; set; }
        public Action? OnFirstStep { get; set; }
        public List<string> Heard { get; } = [];

        public void OnBeforePhysics() => Heard.Add("before");

        public void OnAfterPhysics()
        {
            Heard.Add("after");
            StepsLeft--;
            OnFirstStep?.Invoke();
            // Cleared so that the observer is removed only once.
            OnFirstStep = null;
        }

        public bool PendingPhysicsStep() => StepsLeft > 0;
    }
}
