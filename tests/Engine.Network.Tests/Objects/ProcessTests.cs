/*
 * Plays a match between a server in this process and twenty clients in two child processes, then
 * compares each client's description of its objects with the server's. The test starts its own
 * executable again for the children, hands them the port in an environment variable and drives the
 * server frame by frame. After the last tick it sends an empty Report to the clients, and the
 * handler registered in Connect answers with the client's own description. Stopping the server
 * ends the children, whose loop runs while any of their clients is active.
 */
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using Engine.Network.Tests.Transport;

namespace Engine.Network.Tests.Objects;

/// <summary>Plays a match between processes over real sockets. The other processes run this test program with only the test <see cref="Be_clients"/>.</summary>
[Trait("Starts", "servers")]
public class ProcessTests
{
    private const string PortVariable = "ENGINE_NETWORK_TEST_PORT";
    private const int Processes = 2;
    private const int ClientsEach = 10;
    private const int Ticks = 2000;

    [Theory]
    [InlineData(ConnectionProtocol.UDP, 0)]
    [InlineData(ConnectionProtocol.UDP, 0.03)]
    [InlineData(ConnectionProtocol.TCP, 0)]
    public void Clients_in_other_processes_end_with_the_servers_state(ConnectionProtocol protocol, double loss)
    {
        var isUdpBlocked = protocol != ConnectionProtocol.UDP;
        var port = FreePort.Find();
        // The socket holds the UDP port without reading from it, so an attempt over UDP meets
        // silence rather than a refusal.
        using var wall = isUdpBlocked ? BlockUdp(port) : null;
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        List<string> problems = [];
        // Any entry in the server's log counts as a problem, whatever it says: the list must be
        // empty at the end.
        runtime.Log.Received += entry => problems.Add(entry.Text);
        if (isUdpBlocked)
            runtime.Set<ITransport>(new FallbackTransport((ConnectionProtocol.TCP, new TcpTransport())));

        var server = runtime.Get<NetworkServer>();
        Assert.True(server.Start(port));
        List<string?> reports = [];
        server.RegisterHandler<Report>((_, report) => reports.Add(report.Text));
        // With loss, the clients get the router's port instead of the server's, so packets in both
        // directions pass through it. Without loss they connect directly.
        using var router = loss > 0 ? new Router(port, loss) : null;
        var others = Enumerable.Range(0, Processes).Select(_ => StartClients(router?.Port ?? port)).ToArray();
        try
        {
            var waited = Stopwatch.StartNew();
            // Counts ready connections, 2 * 10 = 20, and not just open ones. The server gets its
            // frames only from Run, so waiting without it would never end well.
            while (server.Connections.Count(static each => each.Value.IsReady) < Processes * ClientsEach)
            {
                Assert.True(waited.Elapsed.TotalSeconds < 60, "The clients did not come.");
                Run(runtime);
            }

            Assert.All(server.Connections.Keys, id =>
                Assert.Equal(protocol, FallbackTransport.ToTransportId(id)));
            var match = new Match(server, position => World.Template<Wolf>().Instantiate(position, Quaternion.Identity).GetComponent<Wolf>()!);
            for (var tick = 0; tick < Ticks; tick++)
            {
                match.Play(tick);
                Run(runtime);
            }

            // Taken after the last Match.Play, so that the reports are compared with the final
            // state.
            var expected = Match.Describe(server.Objects);
            server.SendToAll(new Report(null));
            waited.Restart();
            // A timeout only ends the loop. The count below then fails and shows how many reports
            // did arrive.
            while (reports.Count < Processes * ClientsEach && waited.Elapsed.TotalSeconds < 60)
                Run(runtime);

            Assert.Equal(Processes * ClientsEach, reports.Count);
            Assert.All(reports, report => Assert.Equal(expected, report));
            Assert.Empty(problems);
        }
        finally
        {
            // The server ends the connections: a client that disconnected by itself could do so before its report is sent.
            server.Stop();
            foreach (var other in others)
            {
                // Gives each child five seconds to notice the server's end, so that a failed
                // assertion leaves no process behind either.
                if (!other.WaitForExit(5000))
                    other.Kill();

                other.Dispose();
            }
        }
    }

    /// <summary>The clients' side of the match, which the other processes run.</summary>
    [Fact(Explicit = true)]
    public void Be_clients()
    {
        // StartClients sets the variable. Without it Parse throws on null, and Explicit keeps the
        // method out of ordinary runs.
        var port = ushort.Parse(Environment.GetEnvironmentVariable(PortVariable)!, CultureInfo.InvariantCulture);
        var runtimes = Enumerable.Range(0, ClientsEach).Select(_ => Connect(port)).ToArray();
        var waited = Stopwatch.StartNew();
        // Connect must leave the clients active, or the loop would end at once. The limit of 120
        // seconds ends the process even if the server never stops.
        for (var tick = 0; runtimes.Any(static runtime => runtime.Get<NetworkClient>().IsActive) && waited.Elapsed.TotalSeconds < 120; tick++)
        {
            foreach (var runtime in runtimes)
            {
                using (runtime.Enter())
                    Match.PlayClient(runtime.Get<NetworkClient>(), tick);

                runtime.Frame(World.Tick);
            }

            Thread.Sleep(1);
        }

        foreach (var runtime in runtimes)
            runtime.Dispose();
    }

    private static Runtime Connect(ushort port)
    {
        var runtime = new Runtime();
        using (runtime.Enter())
        {
            var client = runtime.Get<NetworkClient>();
            client.RegisterTemplate(World.Template<Wolf>());
            // The server's test waits for this readiness before it starts the match.
            client.Connected += _ => client.Ready();
            client.RegisterHandler<Report>((connection, _) =>
                connection.Send(new Report(Match.Describe(client.Objects.Values))));
            client.Connect("127.0.0.1", port);
        }

        return runtime;
    }

    private static void Run(Runtime runtime)
    {
        // A frame is told that 0.05 seconds have passed although the thread sleeps for about a
        // millisecond: 2000 ticks make 100 seconds of game time in far less real time.
        runtime.Frame(World.Tick);
        Thread.Sleep(1);
    }

    private static Process StartClients(ushort port)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!)
        {
            ArgumentList = { "-noColor", "-explicit", "only", "-method", $"{typeof(ProcessTests).FullName}.{nameof(Be_clients)}" },
            RedirectStandardOutput = true,
        };
        start.Environment[PortVariable] = port.ToString(CultureInfo.InvariantCulture);
        var process = Process.Start(start)!;
        // Redirected output has to be read, or a child that fills the pipe would block while
        // writing.
        process.BeginOutputReadLine();
        return process;
    }

    /// <summary>Binds a socket that never answers any packet, as behind a firewall.</summary>
    private static Socket BlockUdp(ushort port)
    {
        // Without an address family the socket is dual-mode, so binding it to IPv6Any also takes
        // the port for IPv4, which the clients use.
        var socket = new Socket(SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.IPv6Any, port));
        return socket;
    }
}
