/*
 * Runs a crowd of characters through a cluttered arena and compares whole paths. BuildArena and
 * Input draw from random generators with fixed seeds, so obstacles and steering are the same in
 * each run; what Simulate varies is the order in which objects are created. The second test
 * replays stretches of a recorded path from slightly wrong starts, as a client does when it
 * corrects itself.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Tests.Physics;

/// <summary>Server and client simulate the same characters independently, and must get the same result.</summary>
public class AgreementTests
{
    private const int Characters = 12;

    /// <summary>
    /// The two seeds shuffle creation only. Results are compared by exact equality of floats, so
    /// even a different order of additions inside the solver would show.
    /// </summary>
    [Fact]
    public void TheOrderOfCreationDoesNotChangeASingleBit() =>
        Assert.Equal(Simulate(new System.Random(1)), Simulate(new System.Random(2)));

    [Fact]
    public void ReplayingFromARoundedStateEndsAtTheSamePlace()
    {
        using var scene = new PhysicsScene();
        BuildArena(null);
        var server = PhysicsScene.Character(0.3f, 0.2f);
        var inputs = Enumerable.Range(0, 400).Select(tick => Input(0, tick)).ToArray();
        var history = new Vector3[inputs.Length];
        scene.Run(inputs.Length, tick =>
        {
            // The position is stored before the tick runs, so history[t] is the state at the start
            // of tick t, and 40 ticks from there must lead to history[from + 40].
            history[tick] = server.Position;
            server.Velocity = inputs[tick];
        });

        for (var from = 0; from + 40 < inputs.Length; from += 20)
        {
            var start = history[from] + new Vector3(0.003f, 0, -0.003f);
            // Body and transform are set together so that the next push does not bring back an
            // older place. Velocity needs no reset, because the callback writes it before each
            // step.
            server.Position = server.Transform.Position = start;
            scene.Run(40, tick => server.Velocity = inputs[from + tick]);
            Assert.InRange(Vector3.Distance(history[from + 40], server.Position), 0, 0.03f);
        }
    }

    private static Vector3[] Simulate(System.Random order)
    {
        using var scene = new PhysicsScene();
        BuildArena(order);
        // Characters are stored by index, not by creation order, which keeps the two paths
        // comparable. They start 0.8 apart with a diameter of 1, so neighbours overlap and have to
        // push each other from the first tick.
        var bodies = new Rigidbody[Characters];
        foreach (var index in Shuffled(Characters, order))
            bodies[index] = PhysicsScene.Character(index % 4 * 0.8f, index / 4 * 0.8f);

        var path = new List<Vector3>();
        scene.Run(300, tick =>
        {
            for (var i = 0; i < Characters; i++)
                bodies[i].Velocity = Input(i, tick);

            path.AddRange(bodies.Select(body => body.Position));
        });
        return [.. path];
    }

    private static Vector3 Input(int character, int tick)
    {
        // The integer division holds one direction for 15 ticks. The factor 1000 keeps the seeds
        // of different characters apart, as tick / 15 stays below 27 here.
        var random = new System.Random(character * 1000 + tick / 15);
        return new Vector3(random.NextSingle() - 0.5f, 0, random.NextSingle() - 0.5f) * 10;
    }

    private static void BuildArena(System.Random? order)
    {
        var random = new System.Random(77);
        // ToArray fixes the places before the shuffle. Places near the centre are dropped to leave
        // room for the characters, whose grid ends at (2.4, 1.6).
        var places = Enumerable.Range(0, 120)
            .Select(_ => (X: random.NextSingle() * 24 - 12, Z: random.NextSingle() * 24 - 12, Size: 0.3f + random.NextSingle(), Yaw: random.NextSingle() * 90))
            .Where(place => MathF.Abs(place.X) + MathF.Abs(place.Z) > 4)
            .ToArray();
        foreach (var index in Shuffled(places.Length, order))
        {
            var (x, z, size, yaw) = places[index];
            // Whether a ball or a box is built depends on the index of the place, so shuffling
            // does not change the arena itself.
            if (index % 3 == 0)
                PhysicsScene.Trigger(x, z, size).IsTrigger = false;
            else
                PhysicsScene.Box(x, z, size, size * 2, yaw);
        }
    }

    /// <summary>
    /// Without a generator the indices keep their natural order.
    /// </summary>
    private static int[] Shuffled(int count, System.Random? order)
    {
        var indices = Enumerable.Range(0, count).ToArray();
        order?.Shuffle(indices);
        return indices;
    }
}
