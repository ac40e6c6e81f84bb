using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Game.Account.Connection;

/// <summary>Answers the request that a player sends, by route.</summary>
public delegate Task<IMessage> RequestHandler(string route, ReadOnlyMemory<byte> args);

/// <summary>A server's end of a player's connection.</summary>
public sealed class ServerConnection(Stream stream) : IPushSender, IAsyncDisposable
{
    /// <summary>In bytes. What a client says of itself stays in memory as long as he does, and takes twenty times as much there.</summary>
    private const int LongestIntroduction = 1 << 10;

    /// <summary>The part of a route that logs show. The client chooses its text.</summary>
    private const int LongestName = 100;

    private static readonly TimeSpan LongestHandshake = TimeSpan.FromSeconds(10);

    private readonly FrameStream _frames = new(stream, FrameStream.LongestFromClient);

    /// <summary>What the client said of itself when it came.</summary>
    public IReadOnlyDictionary<string, string> Options { get; private set; } = new Dictionary<string, string>();

    /// <summary>The server answers a request again when it comes again by the same name. Otherwise the client does not send it twice.</summary>
    public bool Remembers { get; init; }

    /// <summary>What the request is called that is being answered; nothing when it has no name.</summary>
    public Deed? Deed { get; private set; }

    /// <summary>Hears of requests whose handler was at fault. The player hears only that something went wrong.</summary>
    public event Action<string, Exception>? HandlerFailed;

    /// <summary>Answers one request after the other until the connection ends.</summary>
    /// <exception cref="InvalidDataException">The client sends nonsense. Whoever disposes of the connection is rid of it.</exception>
    public async Task Serve(RequestHandler answer, CancellationToken cancellation = default)
    {
        await ShakeHands(cancellation).ConfigureAwait(false);
        while (await _frames.Receive(cancellation).ConfigureAwait(false) is { } frame)
        {
            if (frame.Request is not { } request)
                throw new InvalidDataException($"A client does not send a {frame.ContentCase}.");

            Deed = request.Deed == 0 ? null : new Deed(request.Deed, request.Heard, IsInDoubt: false);
            _frames.Send(await Answer(request, answer, cancellation).ConfigureAwait(false));

            // Otherwise he could fill the memory with answers that he does not take.
            await _frames.WaitUntilHeard(cancellation).ConfigureAwait(false);
        }
    }

    /// <summary>Any thread may send; messages arrive in their order.</summary>
    public void Send<T>(Push<T> push, T message) where T : IMessage<T>, new() =>
        _frames.Send(new ConnectionFrame { Push = new ConnectionFrame.Types.Push { Route = push.Route, Message = message.ToByteString() } });

    /// <summary>Ends the connection in a way that tells the player that he is not wanted, for instance because he came again from elsewhere.</summary>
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
