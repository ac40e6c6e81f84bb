using LiteNetLib;
using LiteNetLib.Layers;

namespace Engine.Network;

/// <summary>How both ends of a UDP connection run the library that carries it.</summary>
internal static class UdpSettings
{
    public const int ReliableChannels = NetworkChannels.Count / 2;

    /// <summary>The library's channel after those that carry messages.</summary>
    public const byte FarewellChannel = ReliableChannels;

    /// <summary>Milliseconds until a connection counts as lost.</summary>
    public const int MostSilence = 10_000;

    /// <summary>Distinguishes a match connection from stray packets.</summary>
    public const string ConnectionKey = "match-1";

    /// <summary>Fits every path on the internet, so that nothing on the way splits or drops a full packet.</summary>
    private const int PacketSize = 1200;

    /// <summary>What the library makes of that, since a seal follows each of its packets.</summary>
    private const int LibraryPacketSize = PacketSize - AddressSeal.Size;

    private const int ReliableHeaderSize = 4;

    /// <summary>Bytes of the longest reliable packet.</summary>
    public const int FullPacket = LibraryPacketSize - ReliableHeaderSize;

    /// <summary>
    /// The library receives, acknowledges and keeps alive on threads of its own, so that a main loop that loads a
    /// scene loses no connection; events wait for the poll.
    /// </summary>
    /// <param name="listener">Hears what happens, on the main thread.</param>
    /// <param name="door">Sees all packets first, on the library's threads.</param>
    public static NetManager CreateManager(INetEventListener listener, PacketLayerBase door)
    {
        NetDebug.Logger ??= new UdpLog();
        return new NetManager(listener, door)
        {
            AutoRecycle = true,
            ChannelsCount = ReliableChannels + 1,
            DisconnectTimeout = MostSilence,
            EnableStatistics = true,
            MaxConnectAttempts = 50,

            // Long messages are split and joined here.
            MaxFragmentsCount = 1,
            MtuOverride = LibraryPacketSize,
            PingInterval = 500,

            // The first request only fetches the ticket for the second.
            ReconnectDelay = 50,
            UpdateTime = 10,
        };
    }

    /// <summary>Lets a server's threads sleep longer while nobody is connected, since many share a machine.</summary>
    public static void SetPace(NetManager manager, bool isResting)
    {
        // Each frame wakes them earlier than that, so that acknowledgements leave together with what it sends.
        var updateTime = isResting ? 500 : 30;
        if (manager.UpdateTime == updateTime)
            return;

        manager.UpdateTime = updateTime;
        manager.ReceivePollingTime = isResting ? 250_000 : 50_000;

        // Whoever just came must not wait for the end of a long sleep.
        if (manager.IsRunning)
            manager.TriggerUpdate();
    }
}
