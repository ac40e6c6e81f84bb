namespace Engine.Network;

/// <summary>Maximum message sizes in bytes, which senders and receivers enforce.</summary>
public static class TransportLimits
{
    /// <summary>From a server to its clients, on a reliable channel.</summary>
    public const int ReliableMessage = 256 * 1024;

    public const int UnreliableMessage = 16 * 1024;

    /// <summary>From a client. It is small because everyone can connect, and the server must buffer incomplete messages.</summary>
    public const int MessageToServer = 16 * 1024;

    public static int MessageSize(int channelId, bool isToServer = false) =>
        isToServer ? MessageToServer : NetworkChannels.IsReliable(channelId) ? ReliableMessage : UnreliableMessage;

    /// <summary>Whether a message may be sent on the channel; empty messages may not.</summary>
    public static bool Allow(int channelId, int size, bool isToServer = false) =>
        NetworkChannels.IsValid(channelId) && size > 0 && size <= MessageSize(channelId, isToServer);
}
