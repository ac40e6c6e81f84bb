using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Connection;

/// <summary>Sends requests to a server and receives its pushes, over one connection at a time.</summary>
/// <remarks>Used on the main thread, where answers, pushes and changes of the connection arrive in the order in which they were sent.</remarks>
/// <param name="connectionTimeout">In seconds, for the whole connection setup.</param>
public sealed partial class QuenzaClient(double connectionTimeout = 6) : IDisposable
{
    private const double DefaultTimeoutSeconds = 15;
    private const int MaxUnhandledPushes = 100;

    private readonly Runtime _runtime = Runtime.Current;
    private readonly SortedDictionary<uint, PendingRequest> _requests = [];
    private readonly Dictionary<string, Action<ByteString>> _pushes = [];
    private readonly Queue<ConnectionFrame.Types.Push> _unheard = [];
    private Line? _line;
    private uint _lastRequest;

    /// <summary>The number of frames received from the server.</summary>
    private long _heard;

    [Dependency] private partial IMetagameDialer Dialer { get; }

    public event Action<QuenzaNetworkState, NetworkError?>? NetworkStateChanged;

    public QuenzaClientState State { get; private set; }

    /// <summary>True while connecting, or while a request has no answer.</summary>
    public bool IsWaiting => State == QuenzaClientState.Connecting || _requests.Count > 0;

    /// <summary>Opens a connection and closes any earlier one. <see cref="NetworkStateChanged"/> reports the result.</summary>
    /// <param name="options">Data about the client for the server, such as its build.</param>
    public void Connect(string host, int port, IReadOnlyDictionary<string, string> options)
    {
        var (line, dialer) = (new Line(), Dialer);
        Replace(line);
        var handshake = new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake { Options = { options.ToDictionary() } } };
        Task.Run(() => Converse(line, cancellation => dialer.Dial(host, port, cancellation), handshake)).Forget();
    }

    public void Disconnect()
    {
        if (_line is not { } line)
            return;

        State = QuenzaClientState.Disconnecting;
        line.Closing.Cancel();
    }

    /// <summary>Sends a request. Returns its answer, or throws a <see cref="RequestException"/>, also when the connection is lost.</summary>
    /// <param name="timeout">In seconds; negative for the default. After the default timeout, a silent connection is closed.</param>
    /// <param name="deed">The name of a request that may change something. While it
    /// can be retried, it is cancelled rather than failed if no answer comes.</param>
    public Task<T> Request<T>(string route, IMessage args, double timeout = -1, Deed? deed = null) where T : IMessage<T>, new()
    {
        var (id, isConnected) = (++_lastRequest, State == QuenzaClientState.Connected);
        var frame = new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = id, Route = route, Args = args.ToByteString(), Deed = deed?.Name ?? 0, Heard = deed?.Heard ?? 0 } };

        // A server that does not recognise names would carry out a repeated request twice.
        var canRepeat = !isConnected || _line!.Remembers;
        var request = new PendingRequest<T>(canWait: deed != null && canRepeat);
        _requests.Add(id, request);
        if (frame.CalculateSize() > FrameStream.LongestFromClient)
            _runtime.Post(() => Fail(id, QuenzaCodes.BadRequest, "No server takes so much at once."));
        else if (isConnected && (canRepeat || deed is not { IsInDoubt: true }))
            _line!.Frames!.Send(frame);
        else
            _runtime.Post(() => Lose(id, QuenzaCodes.Unknown, "There is no connection."));

        Expire(id, timeout, isDeed: deed != null).Forget();
        return request.Answer;
    }

    /// <summary>Sets the only handler of a route's pushes. Pushes that have arrived before are delivered soon.</summary>
    /// <remarks>Servers send pushes right at the login, before their handlers have been created.</remarks>
    public void OnRoute<T>(string route, Action<T> action) where T : IMessage<T>, new()
    {
        _pushes[route] = bytes =>
        {
            var message = new T();
            message.MergeFrom(bytes);
            action(message);
        };
        if (_unheard.Count > 0)
            _runtime.Post(TellUnheard);
    }

    public void OffRoute(string route) => _pushes.Remove(route);

    public void Dispose()
    {
        NetworkStateChanged = null;
        _pushes.Clear();
        foreach (var request in TakeRequests())
            request.Cancel();

        Replace(null);
    }

    /// <summary>Replaces the connection without raising <see cref="NetworkStateChanged"/>. Open requests end.</summary>
    private void Replace(Line? next)
    {
        _line?.Closing.Cancel();
        _unheard.Clear();
        (_line, State) = (next, next == null ? QuenzaClientState.Inited : QuenzaClientState.Connecting);
        foreach (var request in TakeRequests())
            request.Lose(QuenzaCodes.Unknown, "The connection has ended.");
    }

    private async Task Converse(Line line, Func<CancellationToken, Task<Stream>> dial, ConnectionFrame handshake)
    {
        NetworkError? error = null;
        try
        {
            using (var limit = CancellationTokenSource.CreateLinkedTokenSource(line.Closing.Token))
            {
                limit.CancelAfter(TimeSpan.FromSeconds(connectionTimeout));
                line.Frames = new FrameStream(await dial(limit.Token).ConfigureAwait(false), FrameStream.LongestFromServer);
                line.Frames.Send(handshake);
                if ((await line.Frames.Receive(limit.Token).ConfigureAwait(false))?.Handshake is not { } welcome)
                    throw new IOException("The server did not let the client in.");

                line.Remembers = welcome.Remembers;
            }

            Post(line, Enter);
            while (await line.Frames.Receive(line.Closing.Token).ConfigureAwait(false) is { } frame)
                Post(line, () => Take(frame));
        }
        catch (Exception exception)
        {
            // Any exception ends this connection only.
            error = line.Closing.IsCancellationRequested ? null : NetworkError.Of(exception);
        }

        Post(line, () => End(error));
        if (line.Frames is { } frames)
            await frames.DisposeAsync().ConfigureAwait(false);
    }

    /// <summary>Runs an action on the main thread, if this connection is still the current one.</summary>
    private void Post(Line line, Action action) => _runtime.Post(() =>
    {
        if (_line == line)
            action();
    });

    private void Take(ConnectionFrame frame)
    {
        _heard++;
        switch (frame.ContentCase)
        {
            case ConnectionFrame.ContentOneofCase.Answer:
                if (_requests.Remove(frame.Answer.Id, out var request))
                    request.Succeed(frame.Answer.Message);

                break;
            case ConnectionFrame.ContentOneofCase.Error:
                Fail(frame.Error.Id, frame.Error.Code, frame.Error.Msg, frame.Error.Metadata);
                break;
            case ConnectionFrame.ContentOneofCase.Push:
                TellUnheard();
                Tell(frame.Push);
                break;
            case ConnectionFrame.ContentOneofCase.Kick:
                Replace(null);
                NetworkStateChanged?.Invoke(QuenzaNetworkState.Kicked, null);
                NetworkStateChanged?.Invoke(QuenzaNetworkState.Disconnected, null);
                break;
        }
    }

    private void TellUnheard()
    {
        for (var i = _unheard.Count; i > 0; i--)
            Tell(_unheard.Dequeue());
    }

    /// <summary>Delivers a push. Without a handler it is kept for later, up to a limit, since some pushes never get one.</summary>
    private void Tell(ConnectionFrame.Types.Push push)
    {
        if (_pushes.TryGetValue(push.Route, out var hear))
        {
            Guard.Run(hear, push.Message);
            return;
        }

        if (_unheard.Count == MaxUnhandledPushes)
            _unheard.Dequeue();

        _unheard.Enqueue(push);
    }

    private void Enter()
    {
        // Disconnect may have been called meanwhile.
        if (State != QuenzaClientState.Connecting)
            return;

        State = QuenzaClientState.Connected;
        NetworkStateChanged?.Invoke(QuenzaNetworkState.Connected, null);
    }

    private void End(NetworkError? error)
    {
        var news = State == QuenzaClientState.Connecting ? QuenzaNetworkState.FailToConnect : QuenzaNetworkState.Disconnected;
        Replace(null);
        NetworkStateChanged?.Invoke(news, error);
    }

    private async Task Expire(uint id, double timeout, bool isDeed)
    {
        var heard = _heard;
        await GameTask.Delay(timeout < 0 ? DefaultTimeoutSeconds : timeout, Clock.Unscaled);

        // Close the connection: the operating system may keep resending for a quarter of an hour after the server has vanished.
        if (timeout < 0 && _requests.ContainsKey(id) && (isDeed || heard == _heard))
            Disconnect();

        Lose(id, QuenzaCodes.Timeout, "No answer came in time.");
    }

    private void Lose(uint id, string code, string message)
    {
        if (_requests.Remove(id, out var request))
            request.Lose(code, message);
    }

    private void Fail(uint id, string code, string message, IReadOnlyDictionary<string, string>? metadata = null)
    {
        if (_requests.Remove(id, out var request))
            request.Fail(metadata == null ? new RequestException(code, message) : new RequestException(code, message) { Metadata = metadata });
    }

    /// <summary>Takes all requests out of the list first, because their callers may send new ones at once.</summary>
    private PendingRequest[] TakeRequests()
    {
        PendingRequest[] requests = [.. _requests.Values];
        _requests.Clear();
        return requests;
    }

    /// <summary>A connection, from the first attempt to its end.</summary>
    private sealed class Line
    {
        public CancellationTokenSource Closing { get; } = new();
        public FrameStream? Frames { get; set; }

        /// <inheritdoc cref="ServerConnection.Remembers"/>
        public bool Remembers { get; set; }
    }
}
