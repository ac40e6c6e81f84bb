/*
 * Connects a real client to a server connection over a local stream, for tests that need both
 * ends. Connecting makes the dialer pass the server's end to Accept, which publishes it as Server
 * and answers requests through Answers. Frames run only while a test waits, so tests have to use
 * Until or Wait to let anything happen.
 */
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Connection;

/// <summary>Runs a client and a server in one process.</summary>
public abstract class ConnectionTest : RuntimeTest
{
    private MetagameClient? _client;

    protected ConnectionTest(IRealClock? clock = null) : base(clock) => Runtime.Set<IMetagameDialer>(new LocalDialer(stream => Accept(stream).Forget()));

    private protected MetagameClient Client
    {
        get
        {
            if (_client != null)
                return _client;

            _client = new MetagameClient("localhost");
            // Subscribed before anyone can connect, so that News misses nothing. An entry is the
            // news alone, or the news and an error code.
            _client.Changed += (news, error) => News.Add(error == null ? $"{news}" : $"{news} {error.Code}");
            return _client;
        }
    }

    protected List<string> News { get; } = [];

    /// <summary>The newest connection, as the server sees it.</summary>
    protected ServerConnection? Server { get; private set; }

    /// <summary>Answers the client's requests; by default with the request's own content.</summary>
    protected RequestHandler Answers { get; set; } = static (_, args) => Task.FromResult<IMessage>(DefaultAnswer.Parser.ParseFrom(args.Span));

    public override void Dispose()
    {
        _client?.Dispose();
        base.Dispose();
    }

    protected async Task Accept(Stream stream)
    {
        await using var connection = new ServerConnection(stream);
        Server = connection;
        // The lambda reads Answers at each request, so a test can exchange the handler while
        // connected.
        await connection.Serve((route, args) => Answers(route, args));
    }

    protected void Connect()
    {
        Client.Connect();
        Until(() => News.Count > 0);
        Assert.Equal("Connected", Assert.Single(News));
        // Cleared so that tests find only what happens after connecting.
        News.Clear();
    }

    protected Task<DefaultAnswer> Ask(string code) => Client.Send<DefaultAnswer>(new Route("test.echo") { ChangesNothing = true }, new DefaultAnswer { Code = code });

    /// <summary>Runs frames until the condition is true.</summary>
    protected void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            Frames(1, seconds: 0);
            return isSo();
        },
        TimeSpan.FromSeconds(60)));

    protected T Wait<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        // Throws the task's own exception, not an AggregateException around it.
        return task.GetAwaiter().GetResult();
    }
}
