using System.Threading.Channels;
using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>A client for MQTT 3.1, with one connection at a time.</summary>
/// <remarks>Used on the main thread, where all messages arrive in the order in which they were sent.</remarks>
/// <param name="password">Sent only together with a user name.</param>
public sealed partial class MqttClient(string clientId, string userName = "", string password = "") : IDisposable
{
    private const double SecondsToConnect = 8;
    private const ushort SecondsBetweenPings = 30;
    private const double SecondsBeforeRepeat = 5;
    private const byte Version = 3;
    private const byte CleanSession = 0x02;
    private const byte HasPassword = 0x40;
    private const byte HasName = 0x80;
    private const byte Refused = 0x80;

    private readonly Runtime _runtime = Runtime.Current;

    /// <summary>Messages that the broker has not confirmed yet, by id.</summary>
    private readonly Dictionary<ushort, Delivery> _deliveries = [];

    /// <summary>The ids of received messages with exactly-once delivery, until the handshake for them is complete.</summary>
    private readonly HashSet<ushort> _received = [];

    private Line? _line;
    private ushort _lastId;

    [Dependency] private partial IMetagameDialer Dialer { get; }

    /// <summary>Raised when a message has arrived. If the handler returns false,
    /// the message is not confirmed, and the broker may send it again.</summary>
    public event Func<MqttArrival, bool>? PublishArrived;

    /// <summary>Raised when the connection has ended without a call of <see cref="Disconnect"/>.</summary>
    public event Action? ConnectionLost;

    public bool IsConnected => _line is { IsOpen: true };

    /// <summary>Connects to a broker, and closes any earlier connection.</summary>
    /// <exception cref="MqttException">The broker cannot be reached, or refuses the login.</exception>
    public Task Connect(string host, int port)
    {
        var (line, dialer) = (new Line(), Dialer);
        Replace(line);
        Task.Run(() => Converse(line, cancellation => dialer.Dial(host, port, cancellation))).Forget();
        return line.Opened.Task;
    }

    /// <summary>Closes the connection and cancels pending operations.</summary>
    public void Disconnect()
    {
        if (IsConnected)
            Send(new MqttPacket(MqttPacketType.Disconnect, []));

        Replace(null);
    }

    /// <summary>Sends a message to all subscribers of a topic. Completes when the broker
    /// has confirmed it, or at once for <see cref="MqttQuality.BestEfforts"/>.</summary>
    /// <exception cref="MqttException">There is no connection, or it was lost before the broker confirmed the message.</exception>
    public Task Publish(string topic, ReadOnlySpan<byte> payload, MqttQuality quality = MqttQuality.BestEfforts, bool isRetained = false)
    {
        if (!IsConnected)
            return FailUnconnected();

        var id = TakeId();
        var packet = MqttPacket.Publish(topic, id, payload, quality, isRetained);
        if (quality > MqttQuality.BestEfforts)
            return Deliver(id, packet);

        Send(packet);
        return Task.CompletedTask;
    }

    /// <summary>Subscribes to a topic.</summary>
    /// <exception cref="MqttException">The broker refuses the subscription, or there is no connection.</exception>
    public Task Subscribe(string topic, MqttQuality quality = MqttQuality.BestEfforts)
    {
        if (!IsConnected)
            return FailUnconnected();

        var id = TakeId();
        return Deliver(id, new MqttPacket(MqttPacketType.Subscribe, [.. MqttPacket.Encode(id), .. MqttPacket.Encode(topic), (byte)quality], flags: 2));
    }

    public void Dispose()
    {
        (PublishArrived, ConnectionLost) = (null, null);
        Disconnect();
    }

    private static Task FailUnconnected() => Task.FromException(new MqttException("There is no connection."));

    private static async Task Write(Line line, Stream stream)
    {
        // Packets that were queued before the disconnect are still sent.
        await foreach (var packet in line.Outgoing.Reader.ReadAllAsync().ConfigureAwait(false))
            await stream.WriteAsync(packet).ConfigureAwait(false);
    }

    private MqttPacket Introduce()
    {
        var (hasName, hasPassword) = (!string.IsNullOrWhiteSpace(userName), !string.IsNullOrWhiteSpace(userName) && !string.IsNullOrWhiteSpace(password));
        return new MqttPacket(MqttPacketType.Connect,
        [
            .. MqttPacket.Encode("MQIsdp"), Version, (byte)(CleanSession | (hasName ? HasName : 0) | (hasPassword ? HasPassword : 0)), .. MqttPacket.Encode(SecondsBetweenPings),
            .. MqttPacket.Encode(clientId), .. hasName ? MqttPacket.Encode(userName) : [], .. hasPassword ? MqttPacket.Encode(password) : [],
        ]);
    }

    private ushort TakeId()
    {
        // An id must not be 0 or in use.
        do
            _lastId++;
        while (_lastId == 0 || _deliveries.ContainsKey(_lastId));

        return _lastId;
    }

    private void Send(MqttPacket packet) => _line?.Outgoing.Writer.TryWrite(packet.Write());

    private void Confirm(MqttPacketType type, ushort id) => Send(new MqttPacket(type, MqttPacket.Encode(id)));

    private Task Deliver(ushort id, MqttPacket packet)
    {
        var delivery = new Delivery(packet);
        _deliveries.Add(id, delivery);
        Send(packet);
        Repeat(delivery).Forget();
        return delivery.Arrived.Task;
    }

    /// <summary>Sends a message again until the broker confirms it.</summary>
    private async Task Repeat(Delivery delivery)
    {
        while (true)
        {
            await GameTask.Delay(SecondsBeforeRepeat, Clock.Unscaled);
            if (delivery.Arrived.Task.IsCompleted)
                return;

            Send(delivery.Packet.Repeat());
        }
    }

    private void Replace(Line? next)
    {
        var last = _line;
        _line = next;
        last?.Outgoing.Writer.TryComplete();
        last?.Closing.Cancel();
        last?.Opened.TrySetCanceled();
        Delivery[] deliveries = [.. _deliveries.Values];
        _deliveries.Clear();
        _received.Clear();
        foreach (var delivery in deliveries)
            delivery.Arrived.TrySetException(new MqttException("The connection has ended."));
    }

    private async Task Converse(Line line, Func<CancellationToken, Task<Stream>> dial)
    {
        var (stream, writing, error) = ((Stream?)null, Task.CompletedTask, new MqttException("The connection has ended."));
        try
        {
            using (var limit = CancellationTokenSource.CreateLinkedTokenSource(line.Closing.Token))
            {
                limit.CancelAfter(TimeSpan.FromSeconds(SecondsToConnect));
                stream = await dial(limit.Token).ConfigureAwait(false);
                await stream.WriteAsync(Introduce().Write(), limit.Token).ConfigureAwait(false);
                var answer = await MqttPacket.Read(stream, limit.Token).ConfigureAwait(false);
                if (answer is not { Type: MqttPacketType.ConnectAnswer })
                    throw new IOException("No broker answers there.");

                answer.ReadByte();
                if ((MqttConnectionResponse)answer.ReadByte() is var response and not MqttConnectionResponse.Accepted)
                    throw new MqttException($"The broker refuses: {response}.") { Response = response };
            }

            writing = Write(line, stream);
            Post(line, () => Open(line));
            while (await MqttPacket.Read(stream, line.Closing.Token).ConfigureAwait(false) is { } packet)
                Post(line, () => Take(line, packet));
        }
        catch (Exception exception)
        {
            // Any exception ends this connection only.
            error = exception as MqttException ?? new MqttException(exception.Message, exception);
        }

        Post(line, () => End(line, error));
        line.Outgoing.Writer.TryComplete();
        await Task.WhenAny(writing, Task.Delay(TimeSpan.FromSeconds(1))).ConfigureAwait(false);
        if (stream != null)
            await stream.DisposeAsync().ConfigureAwait(false);
    }

    /// <summary>Runs an action on the main thread, if this connection is still the current one.</summary>
    private void Post(Line line, Action action) => _runtime.Post(() =>
    {
        if (_line == line)
            action();
    });

    private void Open(Line line)
    {
        line.IsOpen = true;
        Ping(line).Forget();
        line.Opened.TrySetResult();
    }

    private async Task Ping(Line line)
    {
        while (_line == line)
        {
            await GameTask.Delay(SecondsBetweenPings, Clock.Unscaled);
            if (_line == line)
                Send(new MqttPacket(MqttPacketType.Ping, []));
        }
    }

    private void End(Line line, MqttException error)
    {
        var wasOpen = line.IsOpen;
        line.Opened.TrySetException(error);
        Replace(null);
        if (wasOpen)
            ConnectionLost?.Invoke();
    }

    private void Take(Line line, MqttPacket packet)
    {
        try
        {
            Take(packet);
        }
        catch (InvalidDataException exception)
        {
            End(line, new MqttException(exception.Message, exception));
        }
    }

    private void Take(MqttPacket packet)
    {
        switch (packet.Type)
        {
            case MqttPacketType.Publish:
                Receive(packet);
                break;
            case MqttPacketType.PublishReceived:
                var id = packet.ReadNumber();
                var release = new MqttPacket(MqttPacketType.PublishRelease, MqttPacket.Encode(id), flags: 2);
                if (_deliveries.TryGetValue(id, out var delivery))
                    delivery.Packet = release;

                Send(release);
                break;
            case MqttPacketType.PublishRelease:
                var released = packet.ReadNumber();
                _received.Remove(released);
                Confirm(MqttPacketType.PublishComplete, released);
                break;
            case MqttPacketType.PublishAnswer or MqttPacketType.PublishComplete or MqttPacketType.SubscribeAnswer:
                if (!_deliveries.Remove(packet.ReadNumber(), out var ended))
                    break;

                if (packet.Type == MqttPacketType.SubscribeAnswer && !packet.IsAtEnd && packet.ReadByte() == Refused)
                    ended.Arrived.TrySetException(new MqttException("The broker does not allow this topic."));
                else
                    ended.Arrived.TrySetResult();

                break;
            case MqttPacketType.Ping:
                Send(new MqttPacket(MqttPacketType.PingAnswer, []));
                break;
            case MqttPacketType.PingAnswer:
                break;
            default:
                throw new InvalidDataException($"A broker does not send {packet.Type}.");
        }
    }

    private void Receive(MqttPacket packet)
    {
        var topic = packet.ReadText();
        var id = packet.Quality > MqttQuality.BestEfforts ? packet.ReadNumber() : (ushort)0;
        var isKnown = packet.Quality == MqttQuality.OnceAndOnceOnly && _received.Contains(id);
        if (!isKnown && !IsTaken(new MqttArrival(topic, packet.ReadRest().ToArray(), packet.Quality, packet.IsRetained)))
            return;

        if (packet.Quality == MqttQuality.AtLeastOnce)
        {
            Confirm(MqttPacketType.PublishAnswer, id);
        }
        else if (packet.Quality == MqttQuality.OnceAndOnceOnly)
        {
            _received.Add(id);
            Confirm(MqttPacketType.PublishReceived, id);
        }
    }

    private bool IsTaken(MqttArrival message)
    {
        try
        {
            return PublishArrived?.Invoke(message) ?? false;
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            return false;
        }
    }

    /// <summary>A connection, from the first attempt to its end.</summary>
    private sealed class Line
    {
        public CancellationTokenSource Closing { get; } = new();
        public Channel<byte[]> Outgoing { get; } = Channel.CreateUnbounded<byte[]>(new UnboundedChannelOptions { SingleReader = true });
        public TaskCompletionSource Opened { get; } = new();
        public bool IsOpen { get; set; }
    }

    /// <summary>A message that the broker has to confirm.</summary>
    private sealed class Delivery(MqttPacket packet)
    {
        public MqttPacket Packet { get; set; } = packet;
        public TaskCompletionSource Arrived { get; } = new();
    }
}

/// <summary>A received message.</summary>
public sealed record MqttArrival(string Topic, byte[] Payload, MqttQuality Quality, bool IsRetained);

/// <summary>Thrown when an operation with a broker fails.</summary>
public sealed class MqttException(string message, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>The broker's reason for refusing the login, if it has given one.</summary>
    public MqttConnectionResponse? Response { get; init; }
}
