using System.Buffers;
using System.Diagnostics;
using System.Text;
using Game.Account.Routes;
using Google.Protobuf;
using NATS.Client.Core;

namespace Backend.Cluster;

/// <summary>Answers a call from another member.</summary>
public delegate Task<IMessage> MemberHandler(string sender, string route, ReadOnlyMemory<byte> args);

/// <summary>One server's membership in a cluster: the members find each other, and call each other by route.</summary>
/// <remarks>Members prove themselves with the cluster's key. Others who can reach NATS and etcd can neither make nor read calls.</remarks>
public sealed class QuenzaCluster : IAsyncDisposable
{
    /// <summary>The error code for a route without a handler.</summary>
    public const string NoHandler = "QNZ-404";

    /// <summary>The value of the tag "type" in measurements.</summary>
    private const string CallType = "rpc";

    /// <summary>The number of attempts for a call. It is repeated when the called member has restarted.</summary>
    private const int MaxTries = 5;

    private static readonly TimeSpan LongestConnection = TimeSpan.FromSeconds(1);

    /// <summary>A cut cable or a power failure closes no connection. It is noticed after two missed pings.</summary>
    private static readonly TimeSpan PauseBetweenPings = TimeSpan.FromSeconds(4);

    private static readonly TimeSpan ShutdownDeadline = TimeSpan.FromSeconds(10);

    private const int MillisecondsToComeBack = 5000;

    /// <summary>A route that every member answers itself, without calling its handler.</summary>
    private static readonly Route Anything = new("sys.ping");

    private readonly CancellationTokenSource _closing = new();
    private readonly NatsConnection _bus;
    private readonly ClusterSeal _seal;
    private readonly CallNumbers _numbers = new();
    private readonly ClusterOptions _options;
    private readonly Server _self;
    private readonly MemberHandler _answer;
    private ServiceDiscovery? _discovery;
    private Task _listening = Task.CompletedTask;
    private int _callsUnderWay;
    private long _connectedAt;
    private bool _isAway;

    /// <summary>The reason for which NATS has last refused the connection, until it accepts it.</summary>
    private string? _refusal;

    private QuenzaCluster(ClusterOptions options, Server self, MemberHandler? answer)
    {
        (_options, _self, _answer) = (options, self, answer ?? Refuse);
        _seal = new ClusterSeal(options.Key);
        _bus = new NatsConnection(new NatsOpts
        {
            Url = options.NatsAddress,
            Name = self.Id,
            ConnectTimeout = LongestConnection,
            RequestTimeout = options.RequestTimeout,
            ReconnectWaitMin = TimeSpan.FromMilliseconds(100),
            ReconnectWaitMax = LongestConnection,
            ReconnectJitter = TimeSpan.FromMilliseconds(100),
            PingInterval = PauseBetweenPings,

            // Otherwise two refusals of the password would end the connection for good.
            IgnoreAuthErrorAbort = true,
        });
        _bus.ConnectionOpened += async (_, _) =>
        {
            Interlocked.Exchange(ref _connectedAt, Environment.TickCount64);
            Interlocked.Exchange(ref _refusal, null);
            if (Interlocked.Exchange(ref _isAway, false))
                _options.Log("NATS answers again", null);
        };
        _bus.ConnectionDisconnected += async (_, _) => TellOfSilence();
        _bus.ServerError += async (_, error) => TellOfRefusal(error.Error);
    }

    /// <summary>True if NATS has been connected for long enough that the other members must have reconnected too.</summary>
    public bool IsSteady => _bus.ConnectionState == NatsConnectionState.Open && Environment.TickCount64 - Interlocked.Read(ref _connectedAt) > MillisecondsToComeBack;

    /// <summary>Becomes a member as soon as NATS and etcd are reachable. Afterwards the connection restores itself after any restart.</summary>
    /// <param name="self">This member as the others see it.</param>
    /// <param name="onServer">Called on other threads when account servers join or leave.</param>
    /// <param name="answer">Answers calls from other members; without it, every call is refused.</param>
    /// <param name="cancellation">Cancels the wait.</param>
    /// <exception cref="IOException">Another member has the same id.</exception>
    public static async Task<QuenzaCluster> Join(
        ClusterOptions options, Server self, Action<ServiceDiscoveryAction, Server>? onServer = null, MemberHandler? answer = null, CancellationToken cancellation = default)
    {
        var cluster = new QuenzaCluster(options, self, answer);
        try
        {
            await cluster.Connect(cancellation).ConfigureAwait(false);
            cluster._discovery = new ServiceDiscovery(options, self, onServer ?? (static (_, _) => { }), cluster.IsThere);
            await cluster._discovery.Joined.WaitAsync(cancellation).ConfigureAwait(false);
            return cluster;
        }
        catch
        {
            await cluster.DisposeAsync().ConfigureAwait(false);
            throw;
        }
    }

    /// <summary>Calls another member and returns its answer.</summary>
    /// <exception cref="RequestException">The member refuses the call or cannot be reached.</exception>
    public async Task<byte[]> Rpc(string serverId, Route route, byte[] args, CancellationToken cancellation = default)
    {
        var request = new Request { Sender = _self.Id, Route = route.Name, Data = UnsafeByteOperations.UnsafeWrap(args) };
        for (var triesLeft = MaxTries; ; triesLeft--)
        {
            request.Number = _numbers.Take(serverId);
            var response = await Send(serverId, request, cancellation).ConfigureAwait(false);
            if (response.Next > 0 && triesLeft > 1)
                _numbers.GoOn(serverId, response.Next);
            else if (response.Error is { } error)
                throw new RequestException(error.Code, $"RPC call failed: ({error.Code}: {error.Msg})") { Metadata = error.Metadata.ToDictionary() };
            else
                return response.Data.ToByteArray();
        }
    }

    /// <summary>Pings another member: false when nobody is subscribed under its id, null when no answer came in time.</summary>
    public async Task<bool?> IsThere(string serverId)
    {
        using var limit = new CancellationTokenSource(LongestConnection);
        try
        {
            await Rpc(serverId, Anything, [], limit.Token).ConfigureAwait(false);
            return true;
        }
        catch (RequestException refusal)
        {
            return refusal.Code switch
            {
                QuenzaCodes.NotFound => false,
                QuenzaCodes.Timeout or QuenzaCodes.Unknown => null,
                _ => true,
            };
        }
        catch (Exception)
        {
            // There is no answer in time, or none that makes sense.
            return null;
        }
    }

    /// <summary>Leaves the cluster after answering the calls in progress.</summary>
    public async ValueTask DisposeAsync()
    {
        if (_closing.IsCancellationRequested)
            return;

        if (_discovery != null)
            await _discovery.DisposeAsync().ConfigureAwait(false);

        await _closing.CancelAsync().ConfigureAwait(false);
        await _listening.ConfigureAwait(false);
        for (var end = DateTime.UtcNow + ShutdownDeadline; Volatile.Read(ref _callsUnderWay) > 0 && DateTime.UtcNow < end;)
            await Task.Delay(10).ConfigureAwait(false);

        await _bus.DisposeAsync().ConfigureAwait(false);
    }

    private static Task<IMessage> Refuse(string sender, string route, ReadOnlyMemory<byte> args) =>
        throw new RequestException(NoHandler, $"remote/handler not found! remote/handler name: {route}");

    private string SubjectOf(string serverId) => $"{_options.Prefix.Replace('/', '.')}servers.{serverId}";

    private async Task<Response> Send(string serverId, Request request, CancellationToken cancellation)
    {
        var subject = SubjectOf(serverId);
        var closed = _seal.Close(request.ToByteArray(), Encoding.UTF8.GetBytes(subject));
        NatsMsg<byte[]> reply;
        try
        {
            reply = await _bus.RequestAsync<byte[], byte[]>(subject, closed, cancellationToken: cancellation).ConfigureAwait(false);
        }
        catch (NatsNoRespondersException)
        {
            throw new RequestException(QuenzaCodes.NotFound, $"RPC call failed: {serverId} is not there");
        }
        catch (NatsNoReplyException)
        {
            throw new RequestException(QuenzaCodes.Timeout, $"RPC call failed: {serverId} does not answer {request.Route}");
        }
        catch (NatsException exception)
        {
            throw new RequestException(QuenzaCodes.Unknown, $"RPC call failed: {exception.Message}");
        }

        return _seal.Open(reply.Data, closed.AsSpan(0, ClusterSeal.NonceBytes)) is { } opened
            ? Response.Parser.ParseFrom(opened)
            : throw new RequestException(QuenzaCodes.Unauthorized, $"RPC call failed: {serverId} has another key");
    }

    /// <summary>Logs that NATS is unreachable, once until the connection is back.</summary>
    private void TellOfSilence()
    {
        if (!_closing.IsCancellationRequested && !Interlocked.Exchange(ref _isAway, true))
            _options.Log($"NATS does not answer at {ClusterOptions.WithoutPasswords(_options.NatsAddress)}", null);
    }

    /// <summary>Logs why NATS refuses the connection, such as a wrong password, once until the connection is back.</summary>
    private void TellOfRefusal(string reason)
    {
        if (_bus.ConnectionState == NatsConnectionState.Open || Interlocked.Exchange(ref _refusal, reason) == reason)
            return;

        Interlocked.Exchange(ref _isAway, true);
        _options.Log($"NATS refuses the connection to {ClusterOptions.WithoutPasswords(_options.NatsAddress)}: {reason}", null);
    }

    private async Task Connect(CancellationToken cancellation)
    {
        while (true)
        {
            try
            {
                await _bus.ConnectAsync().ConfigureAwait(false);
                if (await IsThere(_self.Id).ConfigureAwait(false) == true)
                    throw new IOException($"There is another member {_self.Id}: either a server of this machine has the same port, or another machine has the same host name.");

                var calls = await _bus.SubscribeCoreAsync(SubjectOf(_self.Id), serializer: new CallReader()).ConfigureAwait(false);
                _listening = Task.Run(() => Listen(calls));
                return;
            }
            catch (NatsException)
            {
                TellOfSilence();
                await Task.Delay(LongestConnection, cancellation).ConfigureAwait(false);
            }
        }
    }

    private async Task Listen(INatsSub<Call> calls)
    {
        await using (calls.ConfigureAwait(false))
        {
            try
            {
                // Calls start in order and may end in any order.
                await foreach (var call in calls.Msgs.ReadAllAsync(_closing.Token).ConfigureAwait(false))
                    _ = Answer(call);
            }
            catch (OperationCanceledException)
            {
                // This member is leaving.
            }
        }
    }

    private async Task Answer(NatsMsg<Call> call)
    {
        Interlocked.Increment(ref _callsUnderWay);
        try
        {
            var closed = call.Data.Closed ?? [];
            var response = _seal.Open(closed, Encoding.UTF8.GetBytes(call.Subject)) is { } opened
                ? await Answer(Request.Parser.ParseFrom(opened), call.Data.Arrival).ConfigureAwait(false)
                : new Response { Error = new Error { Code = QuenzaCodes.Unauthorized } };

            // Other requests wait for the thread on which a handler ends, so the reply is sent from another one.
            await Task.CompletedTask.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
            await call.ReplyAsync(_seal.Close(response.ToByteArray(), closed.AsSpan(0, Math.Min(closed.Length, ClusterSeal.NonceBytes)))).ConfigureAwait(false);
        }
        catch (Exception exception)
        {
            _options.Log("A call of another server went unanswered", exception);
        }

        Interlocked.Decrement(ref _callsUnderWay);
    }

    private async Task<Response> Answer(Request request, long arrival)
    {
        if (!_numbers.TryHear(request.Sender, request.Number, out var next))
            return new Response { Next = next, Error = new Error { Code = QuenzaCodes.Conflict } };

        var begin = Stopwatch.GetTimestamp();
        _options.Measure?.Invoke("handler_delay_ns", new Dictionary<string, string> { ["route"] = request.Route, ["type"] = CallType }, Stopwatch.GetElapsedTime(arrival, begin).TotalNanoseconds);
        var response = await Handle(request).ConfigureAwait(false);
        _options.Measure?.Invoke("response_time_ns", Describe(request, response), Stopwatch.GetElapsedTime(begin).TotalNanoseconds);
        return response;
    }

    private static Dictionary<string, string> Describe(Request request, Response response) => new()
    {
        ["route"] = request.Route,
        ["code"] = response.Error?.Code ?? QuenzaCodes.Ok,
        ["type"] = CallType,
        ["status"] = response.Error == null ? "ok" : "failed",
    };

    private async Task<Response> Handle(Request request)
    {
        if (request.Route == Anything.Name)
            return new Response();

        try
        {
            return new Response { Data = (await _answer(request.Sender, request.Route, request.Data.Memory).ConfigureAwait(false)).ToByteString() };
        }
        catch (RequestException refusal)
        {
            return new Response { Error = new Error { Code = refusal.Code, Msg = refusal.Message, Metadata = { refusal.Metadata.ToDictionary() } } };
        }
        catch (Exception exception)
        {
            _options.Log(request.Route, exception);
            return new Response { Error = new Error { Code = QuenzaCodes.Internal } };
        }
    }

    /// <param name="Closed">The encrypted call; null when it is empty.</param>
    /// <param name="Arrival">Timestamp at which NATS delivered the call.</param>
    private readonly record struct Call(byte[]? Closed, long Arrival);

    private sealed class CallReader : INatsDeserialize<Call>
    {
        public Call Deserialize(in ReadOnlySequence<byte> buffer) => new(buffer.ToArray(), Stopwatch.GetTimestamp());
    }
}
