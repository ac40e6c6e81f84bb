using System.Collections.Concurrent;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Game.Account.Connection;

/// <summary>The client side of a connection, for programs without frames: match servers, tools and tests.</summary>
/// <remarks>Thread-safe.</remarks>
public sealed class ClientConnection : IRequestSender, IAsyncDisposable
{
    private readonly ConcurrentDictionary<uint, TaskCompletionSource<ByteString>> _requests = [];
    private readonly FrameStream _frames;
    private uint _lastRequest;

    /// <summary>True once the connection has ended. Set before the open requests are failed, so that a
    /// request sent at the same moment fails too. <see cref="Ended"/> completes slightly later.</summary>
    private volatile bool _isOver;

    private ClientConnection(FrameStream frames)
    {
        _frames = frames;
        Ended = Task.Run(Listen);
    }

    /// <summary>Raised for each push, in the order in which pushes and answers arrive.</summary>
    public event Action<string, ByteString>? Pushed;

    /// <summary>Completes when the connection ends; true if the server kicked this client.</summary>
    public Task<bool> Ended { get; }

    /// <param name="options">Data about the client for the server, such as its build.</param>
    public static async Task<ClientConnection> Open(Stream stream, IReadOnlyDictionary<string, string>? options = null, CancellationToken cancellation = default)
    {
        var frames = new FrameStream(stream, FrameStream.LongestFromServer);
        frames.Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake { Options = { options?.ToDictionary() ?? [] } } });
        if ((await frames.Receive(cancellation).ConfigureAwait(false))?.Handshake != null)
            return new ClientConnection(frames);

        await frames.DisposeAsync().ConfigureAwait(false);
        throw new IOException("The server did not let the client in.");
    }

    public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new() => Send<T>(route, args, default);

    /// <summary>Returns a sender whose requests carry a name, by which they can be retried over another connection.</summary>
    public IRequestSender As(Deed deed) => new NamedSender(this, deed);

    public Task<ByteString> Send(Route route, ByteString args) => Send(route, args, default);

    private async Task<T> Send<T>(Route route, IMessage args, Deed deed) where T : IMessage<T>, new()
    {
        var message = new T();
        message.MergeFrom(await Send(route, args.ToByteString(), deed).ConfigureAwait(false));
        return message;
    }

    private Task<ByteString> Send(Route route, ByteString args, Deed deed)
    {
        var (id, end) = (Interlocked.Increment(ref _lastRequest), new TaskCompletionSource<ByteString>(TaskCreationOptions.RunContinuationsAsynchronously));
        _requests[id] = end;
        _frames.Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = id, Route = route.Name, Args = args, Deed = deed.Name, Heard = deed.Heard } });
        if (_isOver)
            Abandon();

        return end.Task;
    }

    public ValueTask DisposeAsync() => _frames.DisposeAsync();

    private async Task<bool> Listen()
    {
        var isKicked = false;
        try
        {
            while (await _frames.Receive().ConfigureAwait(false) is { } frame)
            {
                isKicked |= frame.Kick != null;
                Take(frame);
            }
        }
        catch (InvalidDataException)
        {
            // The server sent invalid data, which ends the connection.
        }

        _isOver = true;
        Abandon();
        return isKicked;
    }

    private void Take(ConnectionFrame frame)
    {
        if (frame.Push is { } push)
            Pushed?.Invoke(push.Route, push.Message);
        else if (frame.Answer is { } answer && _requests.TryRemove(answer.Id, out var request))
            request.TrySetResult(answer.Message);
        else if (frame.Error is { } error && _requests.TryRemove(error.Id, out request))
            request.TrySetException(new RequestException(error.Code, error.Msg) { Metadata = error.Metadata.ToDictionary() });
    }

    private void Abandon()
    {
        foreach (var id in _requests.Keys)
        {
            if (_requests.TryRemove(id, out var request))
                request.TrySetException(new RequestException(QuenzaCodes.Unknown, "The connection has ended."));
        }
    }

    private sealed class NamedSender(ClientConnection connection, Deed deed) : IRequestSender
    {
        public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new() => connection.Send<T>(route, args, deed);
    }
}
