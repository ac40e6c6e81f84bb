using LiteNetLib;
using LiteNetLib.Layers;

namespace Engine.Network;

/// <summary>The network library's settings, which must be equal on both ends of a UDP connection.</summary>
internal static class UdpSettings
{
    public const int ReliableChannels = NetworkChannels.Count / 2;

    /// <summary>The library's channel for farewells, after those for messages.</summary>
    public const byte FarewellChannel = ReliableChannels;

    /// <summary>Milliseconds without a packet after which a connection counts as lost.</summary>
    public const int MostSilence = 10_000;

    /// <summary>Distinguishes match connections from stray packets, and from versions that split messages differently.</summary>
    public const string ConnectionKey = "match-2";

    /// <summary>
    /// Maximum bytes of a packet. It fits every path on the internet, even through nested tunnels, so that no packet is split or dropped on
    /// the way.
    /// </summary>
    private const int PacketSize = 1200;

    /// <summary>Bytes of the IP and UDP headers.</summary>
    private const int HeaderSize = 28;

    /// <summary>The size that remains for the library, because a seal is added to each of its packets.</summary>
    private const int LibraryPacketSize = PacketSize - HeaderSize - AddressSeal.Size;

    private const int ReliableHeaderSize = 4;

    /// <summary>Maximum bytes of content in a reliable packet.</summary>
    public const int FullPacket = LibraryPacketSize - ReliableHeaderSize;

    /// <param name="listener">Receives the library's events.</param>
    /// <param name="door">Filters all packets, on the thread that sends or receives them.</param>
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

            // For all clients together, per frame.
            MaxPacketPerManualReceive = 1024,

            // The library must not split messages, because LongMessage does that.
            MaxFragmentsCount = 1,
            MtuOverride = LibraryPacketSize,
            PingInterval = 500,

            // Milliseconds. The first request only fetches the ticket for the second, which should follow soon.
            ReconnectDelay = 50,
            UpdateTime = 10,
        };
    }
}
