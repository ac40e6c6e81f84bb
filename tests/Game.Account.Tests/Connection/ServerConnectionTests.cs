/*
 * Tests the server's side of a connection by playing the client over a pair of linked streams. A
 * test starts Serve with a handler but does not await it yet, writes raw bytes or frames at the
 * client's end, and then awaits the answers or the exception with which serving ends. A client has
 * to send a handshake before its first request, and it gets a frame in reply to that too. Only the
 * test of unread pushes needs no client and uses a stream that never finishes a write.
 */
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Game.Account.Tests.Connection;

public sealed class ServerConnectionTests
{
    private readonly Stream _client;
    private readonly ServerConnection _connection;

    /// <summary>
    /// The test framework makes a new instance for each case, so no row inherits a connection that
    /// an earlier one has broken.
    /// </summary>
    public ServerConnectionTests()
    {
        (_client, var server) = DuplexStream.CreatePair();
        _connection = new ServerConnection(server);
    }

    /// <summary>The first four bytes of a frame are its length. The server must not allocate that much memory for a stranger.</summary>
    [Theory]
    [InlineData("7FFFFFFF")]
    [InlineData("00040001")]
    [InlineData("00000003FFFFFF")]
    [InlineData("00000000")]
    public async Task Nonsense_ends_the_connection_that_it_came_by(string bytes)
    {
        // The length comes with its highest byte first. 7FFFFFFF announces about two billion bytes
        // and 00040001 announces 262145, one more than 256 KiB. The third row keeps its promise of
        // 3 bytes, but they are no valid message, and the last announces a frame of no bytes.
        var serving = _connection.Serve(static (_, _) => throw new InvalidOperationException());
        await _client.WriteAsync(Convert.FromHexString(bytes));
        await Assert.ThrowsAsync<InvalidDataException>(() => serving);
        await _connection.DisposeAsync();
        // Reading zero bytes is how a stream tells its end, so the client sees that it was cut
        // off.
        Assert.Equal(0, await _client.ReadAsync(new byte[1]));
    }

    [Fact]
    public async Task Nobody_is_answered_who_has_not_introduced_himself()
    {
        var serving = _connection.Serve(static (_, _) => throw new InvalidOperationException());
        // This request is well formed; only the handshake before it is missing.
        new FrameStream(_client, 100).Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = 1 } });
        await Assert.ThrowsAsync<InvalidDataException>(() => serving);
    }

    /// <summary>The server keeps a client's options for as long as the client is connected, and staying connected costs the client nothing.</summary>
    [Fact]
    public async Task Nobody_is_answered_who_talks_of_himself_for_too_long()
    {
        var serving = _connection.Serve(static (_, _) => throw new InvalidOperationException());
        // The keys run from "0" to "999" with empty values. Options must stay empty afterwards: a
        // handshake that is too long is refused as a whole and not cut down.
        var options = Enumerable.Range(0, 1000).ToDictionary(static i => $"{i}", static _ => "");
        new FrameStream(_client, 100).Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake { Options = { options } } });
        await Assert.ThrowsAsync<InvalidDataException>(() => serving);
        Assert.Empty(_connection.Options);
    }

    /// <summary>Other players decide how many pushes a client gets.</summary>
    [Fact]
    public void Whoever_does_not_listen_fills_no_memory()
    {
        // Writes to this stream never complete, so pushes of about 1 KiB each pile up until the
        // connection gives up and closes the stream, which turns CanWrite to false. The bound of
        // 4000 ends the loop if that never happens. Between 500 and 1500 pushes mean roughly 0.5
        // to 1.5 MiB of waiting data.
        var (line, sent) = (new StuckStream(), 0);
        var (connection, push, kilobyte) = (new ServerConnection(line), new Push<DefaultArgs>("a.b"), new DefaultArgs { Parameter = new string('x', 1024) });
        for (; line.CanWrite && sent < 4000; sent++)
            connection.Send(push, kilobyte);

        Assert.InRange(sent, 500, 1500);
    }

    [Fact]
    public async Task Faults_of_the_server_are_told_to_the_server_alone()
    {
        List<string> faults = [];
        _connection.HandlerFailed += (route, fault) => faults.Add($"{route}: {fault.Message}");
        // One handler serves both cases: request 1 has no Args and makes it throw, request 2
        // carries one byte and gets an answer.
        var serving = _connection.Serve(static (_, args) => args.IsEmpty ? throw new InvalidOperationException("secret") : Task.FromResult<IMessage>(new DefaultAnswer()));
        var client = new FrameStream(_client, FrameStream.LongestFromServer);
        client.Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake { Options = { ["region"] = "CN" } } });
        client.Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = 1, Route = "a.b" } });
        client.Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = 2, Args = ByteString.CopyFrom(1) } });
        // The first frame replies to the handshake and is of no interest here.
        await client.Receive();
        // The client learns the request's number and a general code, while the text "secret"
        // reaches only HandlerFailed. Request 2 is still answered, so a failing handler does not
        // end the connection.
        Assert.Equal(new ConnectionFrame.Types.Error { Id = 1, Code = QuenzaCodes.Internal }, (await client.Receive())!.Error);
        Assert.Equal(2u, (await client.Receive())!.Answer.Id);
        Assert.Equal(["a.b: secret"], faults);
        Assert.Equal("CN", _connection.Options["region"]);

        // Serve runs until the client leaves, so awaiting it before this would never end.
        await client.DisposeAsync();
        await serving;
    }

    /// <summary>A client sends thousands of requests at once, whose handlers all still wait when the server ends the connection.</summary>
    [Fact]
    public async Task A_connection_that_the_server_ends_leaves_nothing_in_the_log()
    {
        using var ending = new CancellationTokenSource();
        List<string> faults = [];
        var begun = 0;
        _connection.HandlerFailed += (route, _) => faults.Add(route);
        var serving = _connection.Serve(async (_, _) =>
        {
            begun++;
            await Task.Delay(Timeout.Infinite, ending.Token);
            return new DefaultAnswer();
        }, ending.Token);
        var client = new FrameStream(_client, FrameStream.LongestFromServer);
        client.Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake() });
        for (var i = 1u; i <= 100; i++)
            client.Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = i, Route = "x" } });

        // Cancelling before a handler has begun would prove nothing, hence the wait for the first
        // one. The minute is only an upper bound for slow machines.
        Assert.True(SpinWait.SpinUntil(() => begun > 0, TimeSpan.FromSeconds(60)));
        await ending.CancelAsync();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => serving);
        // Requests of one connection run one after the other: the first still waits, and the other
        // 99 must not begin once the connection is ending. Its cancellation is not reported as a
        // fault either.
        Assert.Equal(1, begun);
        Assert.Empty(faults);
    }

    /// <summary>
    /// Line feeds, the line separator U+2028 and the direction mark U+202E could forge or garble a
    /// log line, so each is written out as an escape.
    /// </summary>
    [Theory]
    [InlineData("a.b\nERROR: the disk is full", "a.b\\u000aERROR: the disk is full")]
    [InlineData("a\u2028b\u202ec", "a\\u2028b\\u202ec")]
    public async Task The_log_shows_routes_as_one_short_line(string route, string line)
    {
        List<string> faults = [];
        _connection.HandlerFailed += (name, _) => faults.Add(name);
        var serving = _connection.Serve(static (_, _) => throw new InvalidOperationException());
        var client = new FrameStream(_client, FrameStream.LongestFromServer);
        client.Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake() });
        client.Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = 1, Route = route } });
        // A route of 30,000 letters must reach the log as its first 100.
        client.Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = 2, Route = new string('x', 30_000) } });
        // The frames are the reply to the handshake and two errors. Having both errors means that
        // both faults were noted before they are compared.
        for (var answers = 0; answers < 3; answers++)
            await client.Receive();

        Assert.Equal([line, new string('x', 100)], faults);
        await client.DisposeAsync();
        await serving;
    }

    /// <summary>A stream whose writes never complete.</summary>
    private sealed class StuckStream : MemoryStream
    {
        public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default) => new(Task.Delay(Timeout.Infinite, cancellationToken));
    }
}
