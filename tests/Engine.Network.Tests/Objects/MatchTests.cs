/*
 * Plays a long match over a network that delays, loses, doubles and reorders messages, then
 * compares each client's state with the server's as text.
 */
namespace Engine.Network.Tests.Objects;

public class MatchTests
{
    [Fact]
    public void Twenty_clients_on_a_bad_network_end_with_the_servers_state()
    {
        using var world = new World(clients: 20, new NetworkConditions { Delay = 0.1, Jitter = 0.03, Loss = 0.05, Duplication = 0.02, Reordering = 0.02 });
        var match = new Match(world.Server, position => world.Create<Wolf>(position));
        for (var tick = 0; tick < 2000; tick++)
        {
            using (world.ServerRuntime.Enter())
                match.Play(tick);

            foreach (var client in world.Clients)
            {
                using (client.Enter())
                    Match.PlayClient(client.Get<NetworkClient>(), tick);
            }

            world.Step();
        }

        // Nothing is played in these steps, so that late and repeated messages can arrive before
        // the comparison.
        world.Step(60);
        var expected = Match.Describe(world.Server.Objects);
        foreach (var client in world.Clients)
            Assert.Equal(expected, Match.Describe(client.Get<NetworkClient>().Objects.Values));

        var players = match.Wolves.Where(static wolf => wolf.Connection != null).ToArray();
        Assert.Equal(20, players.Length);
        // Each player bites once per tick from the moment its client has it. The gap below 2,000
        // allows for the start; more than 2,000 would mean that calls ran twice.
        Assert.All(players, static wolf => Assert.InRange(wolf.Heard.Count(static line => line.StartsWith("bite", StringComparison.Ordinal)), 1900, 2000));
        Assert.All(world.Clients, client => Assert.InRange(world.ServerRuntime.Get<NetworkSession>().Time - client.Get<NetworkSession>().Time, -0.05, 0.05));
        Assert.Empty(world.Log);
    }
}
