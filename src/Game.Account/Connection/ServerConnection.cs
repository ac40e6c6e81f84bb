using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Game.Account.Connection;

/// <summary>Answers the request that a player sends, by route.</summary>
public delegate Task<IMessage> RequestHandler(string route, ReadOnlyMemory<byte> args);

/// <summary>The server side of a client's connection.</summary>
public sealed class ServerConnection(Stream stream) : IPushSender, IAsyncDisposable
{
    /// <summary>The maximum size of a client's options, in bytes. They stay in
    /// memory during the connection, where they take twenty times as much.</summary>
    private const int LongestIntroduction = 1 << 10;

    /// <summary>Logs show this many characters of a route, since a client can send any text.</summary>
    private const int LongestName = 100;

    private static readonly TimeSpan LongestHandshake = TimeSpan.FromSeconds(10);

    private readonly FrameStream _frames = new(stream, FrameStream.LongestFromClient);

    /// <summary>The options that the client sent when it connected.</summary>
    public IReadOnlyDictionary<string, string> Options { get; private set; } = new Dictionary<string, string>();

    /// <summary>True if the server recognises retried requests by their names. Otherwise the client never sends a request twice.</summary>
    public bool Remembers { get; init; }

    /// <summary>The name of the request that is being answered; null if it has none.</summary>
    public Deed? Deed { get; private set; }

    /// <summary>Raised when a handler fails, with the route. The player only learns that an error occurred.</summary>
    public event Action<string, Exception>? HandlerFailed;

    /// <summary>Answers requests one after the other until the connection ends.</summary>
    /// <exception cref="InvalidDataException">The client sends invalid data. The caller has to dispose of the connection.</exception>
    public async Task Serve(RequestHandler answer, CancellationToken cancellation = default)
    {
        await ShakeHands(cancellation).ConfigureAwait(false);
        while (await _frames.Receive(cancellation).ConfigureAwait(false) is { } frame)
        {
            if (frame.Request is not { } request)
                throw new InvalidDataException($"A client does not send a {frame.ContentCase}.");

            Deed = request.Deed == 0 ? null : new Deed(request.Deed, request.Heard, IsInDoubt: false);
            _frames.Send(await Answer(request, answer, cancellation).ConfigureAwait(false));

            // A client that reads no answers could otherwise fill the server's memory with them.
            await _frames.WaitUntilHeard(cancellation).ConfigureAwait(false);
        }
    }

    /// <summary>Sends a push. Thread-safe; messages arrive in the order in which they were sent.</summary>
    public void Send<T>(Push<T> push, T message) where T : IMessage<T>, new() =>
        _frames.Send(new ConnectionFrame { Push = new ConnectionFrame.Types.Push { Route = push.Route, Message = message.ToByteString() } });

    /// <summary>Closes the connection and tells the client not to reconnect, for
    /// instance because the player has logged in on another device.</summary>
    public ValueTask Kick()
    {
        _frames.Send(new ConnectionFrame { Kick = new ConnectionFrame.Types.Kick() });
        return DisposeAsync();
    }

    public ValueTask DisposeAsync() => _frames.DisposeAsync();

    private async Task ShakeHands(CancellationToken cancellation)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        limit.CancelAfter(LongestHandshake);
        if ((await _frames.Receive(limit.Token).ConfigureAwait(false))?.Handshake is not { } handshake)
            throw new InvalidDataException("The client did not introduce itself.");

        if (handshake.CalculateSize() > LongestIntroduction)
            throw new InvalidDataException("The client says too much of itself.");

        Options = handshake.Options;
        _frames.Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake { Remembers = Remembers } });
    }

    private async Task<ConnectionFrame> Answer(ConnectionFrame.Types.Request request, RequestHandler answer, CancellationToken cancellation)
    {
        try
        {
            var message = await answer(request.Route, request.Args.Memory).ConfigureAwait(false);
            return new ConnectionFrame { Answer = new ConnectionFrame.Types.Answer { Id = request.Id, Message = message.ToByteString() } };
        }
        catch (RequestException refusal)
        {
            return new ConnectionFrame { Error = new ConnectionFrame.Types.Error { Id = request.Id, Code = refusal.Code, Msg = refusal.Message, Metadata = { refusal.Metadata.ToDictionary() } } };
        }
        catch (Exception exception) when (exception is not OperationCanceledException || !cancellation.IsCancellationRequested)
        {
            HandlerFailed?.Invoke(request.Route.Quote(LongestName), exception);
            return new ConnectionFrame { Error = new ConnectionFrame.Types.Error { Id = request.Id, Code = QuenzaCodes.Internal } };
        }
    }
}
