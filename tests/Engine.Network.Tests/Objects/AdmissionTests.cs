/*
 * Checks how long a server that requires admission keeps connections it has not admitted, and who
 * gives way when it is full. Bare transports connect without logging in, Step advances the world
 * while polling them, and _ended counts those that were disconnected. The last test calls the
 * choice made among waiting strangers directly, without a server.
 */
namespace Engine.Network.Tests.Objects;

public sealed class AdmissionTests : IDisposable
{
    private const ushort Port = 7789;
    private const int Places = 50;

    private readonly World _world = new(clients: 0);
    /// <summary>
    /// Transports outside the world, which has no clients of its own. They must be polled in Step,
    /// or their disconnections would never be counted.
    /// </summary>
    private readonly List<ITransport> _silent = [];
    private int _ended;

    /// <summary>
    /// The world's server is already running, so it is stopped and started again with admission
    /// required and only 50 places.
    /// </summary>
    public AdmissionTests()
    {
        using var scope = _world.ServerRuntime.Enter();
        _world.Server.Stop();
        _world.Server.RequiresAdmission = true;
        Assert.True(_world.Server.Start(Port, maxConnections: Places));
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Whoever_is_not_admitted_goes_after_five_seconds_and_who_has_to_wait_stays()
    {
        Connect(3);
        var connections = _world.Server.Connections.Values.ToArray();
        using (_world.ServerRuntime.Enter())
        {
            _world.Server.Admit(connections[0]);
            _world.Server.LetWait(connections[1]);
        }

        // Connect has already spent 0.2 seconds, so this makes 4.7, just within the limit. The
        // next step reaches 5.7.
        Step(seconds: 4.5);
        Assert.Equal(0, _ended);
        Step(seconds: 1);
        Assert.Equal(1, _ended);
        Assert.Equal(connections[..2], _world.Server.Connections.Values);
    }

    /// <summary>A hanging server reads no messages, so the newcomers' logins may be waiting already.</summary>
    [Fact]
    public void A_server_that_hangs_does_not_hold_it_against_newcomers()
    {
        Connect(3);
        _world.Hang(seconds: 30);
        Step(seconds: 0.2);
        Assert.Equal(0, _ended);
        Step(seconds: 5);
        Assert.Equal(3, _ended);
    }

    [Fact]
    public void Strangers_give_way_to_newcomers_and_players_do_not()
    {
        Connect(Places);
        var connections = _world.Server.Connections.Values.ToArray();
        Assert.Equal(Places, connections.Length);
        using (_world.ServerRuntime.Enter())
        {
            foreach (var player in connections[..^1])
                _world.Server.Admit(player);
        }

        // The server is full with 49 players and one stranger, so the newcomer can only get the
        // stranger's place.
        Connect(1);
        Assert.Equal(1, _ended);
        Assert.False(connections[^1].IsConnected);
        Assert.All(connections[..^1], static player => Assert.True(player.IsConnected));

        using (_world.ServerRuntime.Enter())
            _world.Server.Admit(_world.Server.Connections.Values.Single(connection => !connections.Contains(connection)));

        // All 50 places now belong to players, so this time it is the newcomer that is turned
        // away.
        Connect(1);
        Assert.Equal(2, _ended);
        Assert.Equal(Places, _world.Server.Connections.Count);
    }

    /// <param name="addresses">The addresses of the waiting connections, oldest first. "*" and a number stand for many connections of one address.</param>
    /// <param name="leaving">The index of the connection that has to give way; -1 for none.</param>
    [Theory]
    [InlineData("1.1.1.1*100", -1)]
    [InlineData("2.2.2.2 1.1.1.1*101", 1)]
    [InlineData("2.2.2.2 1.1.1.1*50 ::ffff:1.1.1.1*51", 1)]
    [InlineData("2001:db8:1::1 2001:db8::1 2001:db8:0:100::2*50 2001:db8:0:ffff::3*50", 1)]
    [InlineData("1.1.1.1*30 2.2.2.2*90 3.3.3.3*30", -1)]
    [InlineData("1.1.1.1*30 2.2.2.2*90 3.3.3.3*31", 30)]
    public void Crowds_from_one_address_keep_nobody_else_out(string addresses, int leaving)
    {
        string[] line =
        [
            .. addresses.Split(' ').Select(static each => each.Split('*'))
                .SelectMany(static each => Enumerable.Range(0, each.Length > 1 ? int.Parse(each[1]) : 1).Select(number => $"{each[0]} {number}")),
        ];
        // An origin is wider than an address: the IPv6 row counts 1 + 50 + 50 = 101 entries under
        // 2001:db8:0 as one crowd. In the last row 30 + 90 + 31 = 151 exceeds the 150 places, and
        // the oldest of the largest crowd, at index 30, has to go.
        var found = Strangers.FindWhoGivesWay(line, places: 150, static each => Strangers.GetOrigin(each.Split(' ')[0]));
        Assert.Equal(leaving < 0 ? null : line[leaving], found);
    }

    private void Connect(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var client = _world.Network.CreateTransport();
            client.OnClientDisconnected += () => _ended++;
            client.ClientConnect("server", Port);
            _silent.Add(client);
        }

        Step(seconds: 0.2);
    }

    private void Step(double seconds) =>
        _world.Step((int)(seconds / World.Tick), () =>
        {
            foreach (var client in _silent)
                client.Poll();
        });
}
