/*
 * Checks how the server is reached from outside: the port shared by game connections and
 * configuration downloads, the secret files, and the limits on callers. The first test goes
 * through real sockets and TLS. Those on limits use Callers directly, where a connection is added,
 * waits in Enter, may be admitted as a player, takes turns for its requests and is removed;
 * cancelling its Ending sends it away. Their time limit of an hour keeps timeouts out of the
 * results.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Backend.Hosting;
using Game.Account.Configuration;
using Game.Account.Connection;
using Protos;

namespace Backend.Tests.Hosting;

public sealed class ListenerTests : ServerTest
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");

    protected override string File => Path.Combine(_folder.FullName, "accounts.db");

    public override async ValueTask DisposeAsync()
    {
        await base.DisposeAsync();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public async Task One_port_serves_players_and_configurations_old_and_new()
    {
        // Changes the configuration between two runs of the server, so that there are two hashes.
        // Players with the earlier one must still get their text after the restart.
        Config.GameRoomClientAsyncLoadEnabled = true;
        var earlier = (await Login()).Welcome.ConfigHash;
        await Stop();
        Config.GameRoomClientAsyncLoadEnabled = false;

        using var certificate = new ServerSecrets(_folder.FullName).LoadCertificate();
        // Port 0 lets the system choose a free port, which is then read from the listener.
        using var listener = new AccountListener(Server, certificate, port: 0);
        using var socket = await Connect(listener.Port);
        Assert.InRange(FindLongestSegment(socket), 500, 1220);
        // The name given below does not match the certificate, so the usual validation cannot be
        // used. The client compares the hash of the certificate with the expected one instead.
        using var stream = new SslStream(new NetworkStream(socket), false, (_, shown, _, _) => shown!.GetCertHashString() == certificate.GetCertHashString());
        await stream.AuthenticateAsClientAsync("anybody");
        await using var player = await ClientConnection.Open(stream);
        var hash = (await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs())).ConfigHash;
        Assert.NotEqual(earlier, hash);

        using var web = new HttpClient { BaseAddress = new Uri($"http://127.0.0.1:{listener.Port}/config/") };
        foreach (var known in new[] { earlier, hash })
            Assert.Equal(known, ConfigText.HashOf(await web.GetStringAsync(known)));

        Assert.Equal(HttpStatusCode.NotFound, (await web.GetAsync("0123")).StatusCode);
    }

    [Fact]
    public void Secrets_stay_the_same_and_with_their_user()
    {
        // Two instances over one folder act like two starts of the server: what the first creates,
        // the second has to load.
        var (first, second) = (new ServerSecrets(_folder.FullName), new ServerSecrets(_folder.FullName));
        Assert.Equal(first.LoadRoomKey(), second.LoadRoomKey());
        Assert.Equal(first.LoadCertificate(), second.LoadCertificate());
        // Exactly read and write for the owner; any further right for group or others fails the
        // test.
        Assert.All(_folder.GetFiles(), static file => Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, file.UnixFileMode));
    }

    /// <summary>A power failure can leave empty files. Anybody could guess such a key, and with a new certificate nobody could log in.</summary>
    [Fact]
    public void Lost_and_empty_secrets_wait_for_the_operator()
    {
        var secrets = new ServerSecrets(_folder.FullName);
        var key = secrets.LoadRoomKey();
        var (keyFile, certificate) = (Path.Combine(_folder.FullName, "room.key"), Path.Combine(_folder.FullName, "server.pfx"));
        // Written with its namespace because the property File of this class hides the type. The
        // room key remains, so the missing certificate counts as lost and must not be replaced
        // silently.
        System.IO.File.Delete(certificate);
        Assert.Throws<InvalidDataException>(secrets.LoadCertificate);
        Assert.False(System.IO.File.Exists(certificate));
        System.IO.File.WriteAllBytes(keyFile, []);
        Assert.Throws<InvalidDataException>(secrets.LoadRoomKey);

        // As the messages advise.
        System.IO.File.Delete(keyFile);
        // With both files gone, the folder is like that of a first start, and new secrets are
        // made.
        Assert.NotEqual(key, secrets.LoadRoomKey());
        secrets.LoadCertificate().Dispose();
    }

    /// <summary>Connections that have not logged in make room for others. Those that have keep their places.</summary>
    [Fact]
    public void Silent_strangers_make_room_for_others()
    {
        var callers = new Callers(new AccountLimits { Connections = 15, ConnectionsPerAddress = 10 }, TimeSpan.FromHours(1), TimeProvider.System);
        var known = Come("school");
        callers.Admit(known, hasPlayed: true);
        Caller[] school = [.. Enumerable.Range(0, 3).Select(_ => Come("school"))];
        // The third stranger from the school drives out the first, the one who has waited longest,
        // and not the player who was admitted earlier.
        Assert.True(Ends(school[0]));

        Caller[] others = [Come("café"), Come("home")];
        // Newcomers from other addresses also displace the oldest stranger.
        Assert.True(Ends(school[1]));
        Assert.DoesNotContain([known, school[2], .. others], static caller => caller.Ending.IsCancellationRequested);

        // If all places of an address belong to players, a new connection is refused.
        for (var i = 0; i < 9; i++)
            callers.Admit(Come("school"), hasPlayed: true);

        // Read without waiting, since a refused caller is already cancelled when Add returns.
        // Removing one player frees a place at once.
        Assert.True(Come("school").Ending.IsCancellationRequested);
        callers.Remove(known);
        Assert.False(Come("school").Ending.IsCancellationRequested);

        Caller Come(string origin) => callers.Add(origin, CancellationToken.None);

        // Waits, because the cancellation may arrive on another thread. The generous limit matters
        // only when the test fails.
        static bool Ends(Caller caller) => SpinWait.SpinUntil(() => caller.Ending.IsCancellationRequested, TimeSpan.FromSeconds(60));
    }

    /// <summary>A school or a phone network shares one address, also with broken or hostile clients.</summary>
    [Fact]
    public async Task Whoever_comes_all_the_time_keeps_no_neighbour_out()
    {
        var callers = new Callers(new AccountLimits { ConnectionsPerAddress = 10 }, TimeSpan.FromHours(1), TimeProvider.System);
        // A caller that has left must leave nothing behind, neither a place among the ten nor a
        // turn in the queue; otherwise the last Enter would not finish.
        for (var i = 0; i < 10_000; i++)
            callers.Remove(callers.Add("school", CancellationToken.None));

        await callers.Add("school", CancellationToken.None).Enter();
    }

    [Fact]
    public async Task Many_who_come_at_once_come_in_one_after_the_other_and_nobody_else_waits()
    {
        var callers = new Callers(new AccountLimits { Connections = 1000, ConnectionsPerAddress = 1000 }, TimeSpan.FromHours(1), TimeProvider.System);
        // The array makes sure that the callers are added before the first one enters. The limits
        // of 1000 keep any of the 150 from being displaced.
        var crowd = Enumerable.Range(0, 150).Select(_ => callers.Add("school", CancellationToken.None)).ToArray();
        var entries = crowd.Select(static caller => caller.Enter()).ToArray();
        await callers.Add("home", CancellationToken.None).Enter();
        // The newcomer from home is in while the end of the school's queue still waits, so the
        // queue belongs to an address and not to the server.
        Assert.False(entries[^1].IsCompleted);

        // A caller that is sent away stops waiting, and callers that were admitted do not delay the others.
        await crowd[^1].Ending.CancelAsync();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => entries[^1]);
        await Task.WhenAll(entries[..^1]);
    }

    [Fact]
    public async Task Whoever_asks_all_the_time_waits_and_nobody_else_does()
    {
        var callers = new Callers(new AccountLimits { Requests = new RateLimit(3, 3600) }, TimeSpan.FromHours(1), TimeProvider.System);
        // Both come from the same address, which shows that requests are counted per caller.
        var (greedy, neighbour) = (callers.Add("school", CancellationToken.None), callers.Add("school", CancellationToken.None));
        for (var i = 0; i < 3; i++)
            await greedy.TakeTurn();

        // Three turns pass, the fourth has to wait. It is not awaited here, as it ends only by the
        // cancellation below.
        var next = greedy.TakeTurn().AsTask();
        await neighbour.TakeTurn();
        Assert.False(next.IsCompleted);
        await greedy.Ending.CancelAsync();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => next);
    }

    /// <summary>Returns the largest number of bytes that the server allows in a packet. Some tunnels drop longer packets without an error.</summary>
    private static int FindLongestSegment(Socket socket)
    {
        const int LongestSegmentOption = 2;
        var value = new byte[sizeof(int)];
        // The raw call hands the option number to the system untranslated. Number 2 is TCP_MAXSEG
        // on Unix systems, and on a connected socket it gives the size in force for that
        // connection.
        socket.GetRawSocketOption((int)SocketOptionLevel.Tcp, LongestSegmentOption, value);
        return BitConverter.ToInt32(value);
    }

    private static async Task<Socket> Connect(int port)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await socket.ConnectAsync(IPAddress.Loopback, port);
        return socket;
    }
}
