/*
 * Moves packets between transports in one process. Sending asks the lane of the connection for an
 * arrival time and puts the packet straight into the receiver's queue; the receiver's Poll takes
 * out what is due and hands it to the client's or the server's role. The queue is shared by both
 * roles and has no lock, so transports that exchange packets must not be used concurrently.
 */
using System.Buffers;

namespace Engine.Network;

/// <summary>A transport that uses a <see cref="SimulatedNetwork"/>.</summary>
internal sealed partial class SimulatedTransport(SimulatedNetwork network) : ITransport
{
    /// <summary>Seconds after which one end notices that the other has disappeared.</summary>
    private const double TimeOut = 5;

    private readonly PriorityQueue<SimulatedPacket, SimulatedArrival> _arriving = new();

    public int GetMaxPacketSize(int channelId) => TransportLimits.MessageSize(channelId);

    public void Poll()
    {
        var now = network.Now;
        // Packets sent by handlers during this call get this number or a higher one and wait for
        // the next Poll. Without the limit, two ends that answer each other with no delay would
        // keep the loop running forever.
        var sentMeanwhile = network.PacketCount;
        while (_arriving.TryPeek(out var packet, out var arrival) && arrival.Time <= now && arrival.Number < sentMeanwhile)
        {
            _arriving.Dequeue();
            try
            {
                if (packet.IsForServer)
                    ArriveAtServer(packet);
                else
                    ArriveAtClient(packet);
            }
            finally
            {
                // The buffer goes back to the pool even if a handler throws, so handlers must copy
                // data that they want to keep. Packets without data have no array.
                if (packet.Data.Array is { } buffer)
                    ArrayPool<byte>.Shared.Return(buffer);
            }
        }
    }

    /// <summary>
    /// Nothing to do, because sending already puts packets into the receiver's queue.
    /// </summary>
    public void Flush()
    {
    }

    public void Dispose()
    {
        ClientDisconnect();
        ServerStop();
    }

    private static void Send(SimulatedConnection connection, SimulatedPacketKind kind, bool isForServer, double extraDelay = 0)
    {
        var lane = isForServer ? connection.ToServer : connection.ToClient;
        Deliver(new SimulatedPacket(connection, kind, isForServer), lane.ArriveBetweenAll() + extraDelay);
    }

    private static bool SendData(SimulatedConnection connection, bool isForServer, int channelId, ReadOnlySpan<byte> data)
    {
        if (!TransportLimits.Allow(channelId, data.Length, isForServer))
            return false;

        var lane = isForServer ? connection.ToServer : connection.ToClient;
        if (NetworkChannels.IsReliable(channelId))
        {
            DeliverData(connection, isForServer, channelId, data, lane.ArriveInOrder(channelId));
            return true;
        }

        // DrawCopies must come before ArriveAnyhow, as it settles the travel time that the copies
        // share. Zero copies means that the message is lost, yet the result is still true, as a
        // sender cannot know.
        for (var copies = lane.DrawCopies(); copies > 0; copies--)
            DeliverData(connection, isForServer, channelId, data, lane.ArriveAnyhow());

        return true;
    }

    private static void DeliverData(
        SimulatedConnection connection, bool isForServer, int channelId, ReadOnlySpan<byte> data, double time)
    {
        // Each copy gets its own buffer, since the caller's span ends with the call and Poll
        // returns each buffer once. A rented array may be longer than the data, hence the segment.
        var buffer = ArrayPool<byte>.Shared.Rent(data.Length);
        data.CopyTo(buffer);
        var segment = new ArraySegment<byte>(buffer, 0, data.Length);
        Deliver(new SimulatedPacket(connection, SimulatedPacketKind.Data, isForServer, channelId, segment), time);
    }

    private static void Deliver(in SimulatedPacket packet, double time)
    {
        // A packet for the server requires a connection that found one; callers check this first.
        var receiver = packet.IsForServer ? packet.Connection.Server! : packet.Connection.Client;
        receiver.Enqueue(packet, time);
    }

    /// <summary>
    /// The number breaks ties between equal times, for which the priority queue alone guarantees no
    /// order.
    /// </summary>
    private void Enqueue(in SimulatedPacket packet, double time) =>
        _arriving.Enqueue(packet, new SimulatedArrival(time, network.NextPacket()));
}
