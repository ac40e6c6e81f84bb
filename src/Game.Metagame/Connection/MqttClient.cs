using System.Threading.Channels;
using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>Publishes messages at an MQTT 3.1 broker and hears those of others, over one connection at a time.</summary>
/// <remarks>It is used on the main thread, where everything arrives in the order in which it was sent.</remarks>
/// <param name="password">Shown only together with a name.</param>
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

    /// <summary>What the broker has not confirmed yet.</summary>
    private readonly Dictionary<ushort, Delivery> _deliveries = [];

    /// <summary>Messages that arrive exactly once, until the broker knows that they have.</summary>
    private readonly HashSet<ushort> _received = [];

    private Line? _line;
    private ushort _lastId;

    [Dependency] private partial IMetagameDialer Dialer { get; }

    /// <summary>A message has arrived. When the handler answers that it does not take it, a broker that has to be sure sends it again.</summary>
    public event Func<MqttArrival, bool>? PublishArrived;

    /// <summary>The connection has ended without <see cref="Disconnect"/>.</summary>
    public event Action? ConnectionLost;

    public bool IsConnected => _line is { IsOpen: true };

    /// <summary>Opens a connection in the place of any earlier one.</summary>
    /// <exception cref="MqttException">The broker is not there, or does not want this client.</exception>
    public Task Connect(string host, int port)
    {
        var (line, dialer) = (new Line(), Dialer);
        Replace(line);
        Task.Run(() => Converse(line, cancellation => dialer.Dial(host, port, cancellation))).Forget();
        return line.Opened.Task;
    }

    /// <summary>Leaves; whoever waits for something is cancelled.</summary>
    public void Disconnect()
    {
        if (IsConnected)
            Send(new MqttPacket(MqttPacketType.Disconnect, []));

        Replace(null);
    }

    /// <summary>Sends a message to all who have subscribed to a topic. The result waits until it has arrived, as far as somebody has to be sure.</summary>
    /// <exception cref="MqttException">There is no connection, or it was lost before the broker had the message.</exception>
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

    /// <summary>Hears a topic from now on.</summary>
    /// <exception cref="MqttException">The broker does not allow it, or there is no connection.</exception>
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
        // What was said before leaving still goes out.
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
        // None is 0, and none is in use.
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

    /// <summary>Says it again until the broker confirms it.</summary>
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
            // Whatever it is, it ends this connection and nothing else.
            error = exception as MqttException ?? new MqttException(exception.Message, exception);
        }

        Post(line, () => End(line, error));
        line.Outgoing.Writer.TryComplete();
        await Task.WhenAny(writing, Task.Delay(TimeSpan.FromSeconds(1))).ConfigureAwait(false);
        if (stream != null)
            await stream.DisposeAsync().ConfigureAwait(false);
    }

    /// <summary>Brings news of a connection to the main thread, if it is still the one in use.</summary>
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

    /// <summary>One connection, from the first attempt to its end.</summary>
    private sealed class Line
    {
        public CancellationTokenSource Closing { get; } = new();
        public Channel<byte[]> Outgoing { get; } = Channel.CreateUnbounded<byte[]>(new UnboundedChannelOptions { SingleReader = true });
        public TaskCompletionSource Opened { get; } = new();
        public bool IsOpen { get; set; }
    }

    /// <summary>Something that the broker has to confirm.</summary>
    private sealed class Delivery(MqttPacket packet)
    {
        public MqttPacket Packet { get; set; } = packet;
        public TaskCompletionSource Arrived { get; } = new();
    }
}

/// <summary>A message that somebody has published.</summary>
public sealed record MqttArrival(string Topic, byte[] Payload, MqttQuality Quality, bool IsRetained);

/// <summary>Something could not be had of a broker.</summary>
public sealed class MqttException(string message, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>Why the broker did not let the client in, if it has said so.</summary>
    public MqttConnectionResponse? Response { get; init; }
}
