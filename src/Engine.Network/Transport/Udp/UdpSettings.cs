using LiteNetLib;

namespace Engine.Network;

/// <summary>How both ends of a UDP connection run the library that carries it.</summary>
internal static class UdpSettings
{
    public const int ReliableChannels = NetworkChannels.Count / 2;

    /// <summary>The library's channel after those that carry messages.</summary>
    public const byte FarewellChannel = ReliableChannels;

    /// <summary>Distinguishes a match connection from stray packets.</summary>
    public const string ConnectionKey = "match-1";

    /// <summary>Fits every path on the internet, so that nothing on the way splits or drops a full packet.</summary>
    private const int PacketSize = 1200;

    private const int LargestPacketHeader = 50;

    /// <summary>
    /// The library receives, acknowledges and keeps alive on threads of its own, so that a main loop that loads a
    /// scene loses no connection; events wait for the poll.
    /// </summary>
    public static NetManager CreateManager(INetEventListener listener)
    {
        NetDebug.Logger ??= new UdpLog();
        var manager = new NetManager(listener)
        {
            AutoRecycle = true,
            ChannelsCount = ReliableChannels + 1,
            DisconnectTimeout = 10_000,
            EnableStatistics = true,
            MaxConnectAttempts = 10,
            MaxFragmentsCount = TransportLimits.ReliableMessage / (PacketSize - LargestPacketHeader) + 1,
            MtuOverride = PacketSize,
            PingInterval = 500,
            ReconnectDelay = 250,
        };
        SetPace(manager, isResting: false);
        return manager;
    }

    /// <summary>Lets the library's threads sleep longer while nobody is connected, since many such servers share a machine.</summary>
    public static void SetPace(NetManager manager, bool isResting)
    {
        var updateTime = isResting ? 500 : 10;
        if (manager.UpdateTime == updateTime)
            return;

        manager.UpdateTime = updateTime;
        manager.ReceivePollingTime = isResting ? 250_000 : 50_000;

        // Whoever just came must not wait for the end of a long sleep.
        if (manager.IsRunning)
            manager.TriggerUpdate();
    }
}
