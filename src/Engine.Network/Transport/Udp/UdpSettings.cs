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

    /// <summary>Distinguishes a match connection from stray packets, and from programs that split messages otherwise.</summary>
    public const string ConnectionKey = "match-2";

    /// <summary>Fits every path on the internet, tunnels inside tunnels too, so that nothing on the way splits or drops a full packet.</summary>
    private const int PacketSize = 1200;

    /// <summary>What IP and UDP put before it.</summary>
    private const int HeaderSize = 28;

    /// <summary>What the library makes of that, since a seal follows each of its packets.</summary>
    private const int LibraryPacketSize = PacketSize - HeaderSize - AddressSeal.Size;

    private const int ReliableHeaderSize = 4;

    /// <summary>Bytes of the longest reliable packet.</summary>
    public const int FullPacket = LibraryPacketSize - ReliableHeaderSize;

    /// <param name="listener">Hears what happens.</param>
    /// <param name="door">Sees all packets first, on whichever thread receives or sends.</param>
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

            // Of all clients together, when they are received between frames.
            MaxPacketPerManualReceive = 1024,

            // Long messages are split and joined here.
            MaxFragmentsCount = 1,
            MtuOverride = LibraryPacketSize,
            PingInterval = 500,

            // The first request only fetches the ticket for the second.
            ReconnectDelay = 50,
            UpdateTime = 10,
        };
    }
}
