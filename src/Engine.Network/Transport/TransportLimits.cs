namespace Engine.Network;

/// <summary>The largest messages that any transport takes, and believes to be meant.</summary>
public static class TransportLimits
{
    /// <summary>From a server to its clients, on a channel where everything arrives.</summary>
    public const int ReliableMessage = 256 * 1024;

    public const int UnreliableMessage = 16 * 1024;

    /// <summary>From a client: anybody can be one, and a server has to keep what is not complete yet.</summary>
    public const int MessageToServer = 16 * 1024;

    public static int MessageSize(int channelId, bool isToServer = false) =>
        isToServer ? MessageToServer : NetworkChannels.IsReliable(channelId) ? ReliableMessage : UnreliableMessage;

    /// <summary>Whether a message can travel on the channel; an empty one says nothing and cannot.</summary>
    public static bool Allow(int channelId, int size, bool isToServer = false) =>
        NetworkChannels.IsValid(channelId) && size > 0 && size <= MessageSize(channelId, isToServer);
}
