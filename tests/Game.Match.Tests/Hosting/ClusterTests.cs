/*
 * Checks how QuenzaClusterServer picks a server for a request and what the caller gets when
 * answers are late, missing or refused. A Bus takes the place of the network and answers with
 * whatever task the test supplies. Call blocks the test's thread until Send is done.
 */
using Game.Account.Routes;
using Game.Match.Hosting;
using Game.Testing;
using Google.Protobuf;
using Protos;

namespace Game.Match.Tests.Hosting;

public sealed class ClusterTests : RuntimeTest
{
    private static readonly Route Somewhere = new("metagame.playerRemote.playerEnterRoom");

    /// <summary>The main thread blocks on the answer, so the request must not need the main thread itself.</summary>
    [Fact]
    public void A_server_that_never_answers_cannot_hold_the_match()
    {
        // The task never completes, so only the limit of 20 milliseconds can end the call.
        var cluster = new QuenzaClusterServer(new Bus(static _ => new TaskCompletionSource<byte[]>().Task), TimeSpan.FromMilliseconds(20));
        cluster.AddServer("silent");
        Assert.Equal(QuenzaCodes.Timeout, Assert.Throws<RequestException>(() => Call(cluster)).Code);
    }

    [Fact]
    public void An_answer_needs_no_main_thread()
    {
        var cluster = new QuenzaClusterServer(new Bus(async static _ =>
        {
            // Yield makes the answer arrive later, on another thread, while the caller is still
            // blocked.
            await Task.Yield();
            return new DefaultAnswer { Code = "fine" }.ToByteArray();
        }));
        cluster.AddServer("quick");
        Assert.Equal("fine", Call(cluster).Code);
    }

    [Fact]
    public void Calls_go_to_the_servers_that_are_known()
    {
        HashSet<string> asked = [];
        var cluster = new QuenzaClusterServer(new Bus(server =>
        {
            asked.Add(server);
            // An empty array is a valid message in which all fields have their defaults.
            return Task.FromResult<byte[]>([]);
        }));
        var readies = 0;
        Assert.Equal(QuenzaCodes.NotFound, Assert.Throws<RequestException>(() => Call(cluster)).Code);
        // Set before the first server is added; three servers then raise it just once.
        cluster.Ready = () => readies++;
        foreach (var server in (string[])["a", "b", "c"])
            cluster.AddServer(server);

        cluster.RemoveServer("b");
        // Enough calls for each known server to get its turn. Only the set of servers asked is
        // compared, not how often each was asked.
        for (var i = 0; i < 60; i++)
            Call(cluster);

        Assert.Equal(["a", "c"], asked.Order());
        Assert.Equal(1, readies);
    }

    [Fact]
    public void Servers_that_are_gone_are_passed_over()
    {
        var cluster = new QuenzaClusterServer(new Bus(static server => server == "new" ? Task.FromResult<byte[]>([]) : Task.FromException<byte[]>(new RequestException(QuenzaCodes.NotFound))));
        cluster.AddServer("gone");
        cluster.AddServer("new");
        // There is no assertion: a NotFound from "gone" that reached the caller would throw and
        // fail the test.
        for (var i = 0; i < 20; i++)
            Call(cluster);
    }

    /// <summary>
    /// GetResult throws the RequestException itself, whereas Wait would wrap it in an
    /// AggregateException that Assert.Throws does not accept.
    /// </summary>
    private static DefaultAnswer Call(QuenzaClusterServer cluster) =>
        cluster.Send<DefaultAnswer>(Somewhere, new DefaultArgs()).GetAwaiter().GetResult();

    private sealed class Bus(Func<string, Task<byte[]>> answer) : IClusterBus
    {
        /// <summary>
        /// The cancellation is ignored, so a timeout must work even if the bus does not react to
        /// it.
        /// </summary>
        public Task<byte[]> Call(string serverId, Route route, byte[] request, CancellationToken cancellation) => answer(serverId);
    }
}
