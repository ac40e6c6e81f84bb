using Backend.Hosting;
using Game.Account;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Backend.Tests;

/// <summary>A player at his end of a connection: <c>IChests.Over(ann).Open(…)</c>.</summary>
public sealed class TestPlayer : IRequestSender, IAsyncDisposable
{
    private readonly AccountServer _server;
    private readonly FrameStream _frames;
    private readonly List<ConnectionFrame.Types.Push> _pushes = [];
    private uint _lastRequest;

    private TestPlayer(AccountServer server, Stream stream) => (_server, _frames) = (server, new FrameStream(stream, FrameStream.LongestFromServer));

    /// <summary>What the server said when the player logged in.</summary>
    public AuthenticatePlayerAnswer Welcome { get; private set; } = new();

    public string Id => Welcome.DataPlayer.Id;

    /// <summary>True once the server has sent the player away.</summary>
    public bool IsKicked { get; private set; }

    public static async Task<TestPlayer> Connect(AccountServer server)
    {
        var (client, stream) = DuplexStream.CreatePair();
        var player = new TestPlayer(server, client);
        server.Accept(stream);
        player._frames.Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake() });
        await player._frames.Receive();
        return player;
    }

    public async Task Login(string token = "") => Welcome = await ILogin.Over(this).Authenticate(new AuthenticatePlayerArgs { AccessToken = token, Locale = "DE" });

    public async Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        var id = ++_lastRequest;
        _frames.Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = id, Route = route.Name, Args = args.ToByteString() } });
        while (await _frames.Receive() is { } frame)
        {
            Note(frame);
            if (frame.Error is { } error)
                throw new RequestException(error.Code, error.Msg);

            if (frame.Answer is not { } answer)
                continue;

            Assert.Equal(id, answer.Id);
            var message = new T();
            message.MergeFrom(answer.Message);
            return message;
        }

        throw new RequestException(QuenzaCodes.Unknown, "The connection has ended.");
    }

    /// <summary>Everything that the server has sent by this push. It sends pushes before the answer to whatever request causes them.</summary>
    public async Task<List<T>> Hear<T>(Push<T> push) where T : IMessage<T>, new()
    {
        // What was sent to the player until now arrives before this answer.
        await IConnectionHealth.Over(this).HealthCheck();
        return [.. _pushes.Where(heard => heard.Route == push.Route).Select(static heard => new MessageParser<T>(static () => new T()).ParseFrom(heard.Message))];
    }

    /// <summary>Looks at the account as it is stored.</summary>
    public Task<T> Look<T>(Func<PlayerAccount, T> look) => _server.Do(transaction => look(transaction.Find(Id)!.Account));

    /// <summary>Gives the player what a test needs.</summary>
    public Task Change(Action<PlayerAccount> change) => Look(account =>
    {
        change(account);
        return true;
    });

    public ValueTask DisposeAsync() => _frames.DisposeAsync();

    private void Note(ConnectionFrame frame)
    {
        if (frame.Push is { } push)
            _pushes.Add(push);

        IsKicked |= frame.Kick != null;
    }
}
