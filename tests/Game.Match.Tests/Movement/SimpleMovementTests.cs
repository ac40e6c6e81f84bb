/*
 * Tests how simple objects are packed and followed. One test packs a position into a state and
 * reads it back, and the others move a raft on the server and look at it on a client or on the
 * host itself.
 */
using System.Numerics;
using Game.Match.Movement;

namespace Game.Match.Tests.Movement;

public sealed class SimpleMovementTests
{
    [Theory]
    [InlineData(0, -0.003f)]
    [InlineData(200, 200)]
    [InlineData(-200, -200)]
    [InlineData(250, 200)]
    [InlineData(-1000, -200)]
    [InlineData(123.4f, 123.4f)]
    public void A_place_survives_its_two_bytes_and_stays_at_the_edge(float coordinate, float read)
    {
        var state = new SimpleMovementState(new Vector3(coordinate, 5, -coordinate), 7);
        // Two bytes over 400 units give steps of about 400 / 65535 = 0.0061, so the tolerance
        // admits one step. Coordinates beyond 200 are held at the edge.
        Assert.Equal(read, state.Position.X, 0.0062f);
        Assert.Equal(-read, state.Position.Z, 0.0062f);
        // The height of 5 is not kept: it reads back as 0.
        Assert.Equal((0, 7), (state.Position.Y, state.Tick));
    }

    [Fact]
    public void Clients_follow_an_object_that_sets_out_again_after_a_rest()
    {
        using var world = new MatchWorld(clients: 1);
        world.Register("Raft", static raft => raft.AddComponent<SimpleMovementController>());
        var raft = world.Spawn<SimpleMovementController>("Raft");
        var client = world.Clients[0];
        world.Ticks(20);
        var last = client.Find(raft).Transform.Position.X;
        for (var i = 0; i < 60; i++)
        {
            // The raft moves for 20 ticks, rests for 21 and moves again for 19.
            if (i is < 20 or > 40)
                world.Server.Run(() => raft.Transform.Position += new Vector3(0.5f, 0, 0));

            world.Ticks(1);
            var seen = client.Find(raft).Transform.Position.X;
            // In one tick the client may neither step back nor run ahead by more than the raft's
            // 0.5 units, give or take rounding.
            Assert.InRange(seen - last, -0.01f, 0.52f);
            last = seen;
        }

        world.Ticks(5);
        Assert.Equal(raft.Transform.Position.X, client.Find(raft).Transform.Position.X, 0.01f);
    }

    [Fact]
    public void A_host_leaves_its_own_object_alone()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        world.Register("Raft", static raft => raft.AddComponent<SimpleMovementController>());
        var raft = world.Spawn<SimpleMovementController>("Raft");
        world.Ticks(3);
        world.Server.Run(() => raft.Transform.Position = new Vector3(1.2345f, 0, 0));
        world.Ticks(3);
        // The comparison is exact, since a value that went through the packed state would come
        // back rounded.
        Assert.Equal(1.2345f, raft.Transform.Position.X);
        Assert.False(raft.Enabled);
    }
}
