namespace Engine.Network;

/// <summary>The largest messages that any transport takes, and believes to be meant.</summary>
public static class TransportLimits
{
    public const int ReliableMessage = 256 * 1024;
    public const int UnreliableMessage = 16 * 1024;

    public static int MessageSize(int channelId) =>
        NetworkChannels.IsReliable(channelId) ? ReliableMessage : UnreliableMessage;

    /// <summary>Whether a message can travel on the channel; an empty one says nothing and cannot.</summary>
    public static bool Allow(int channelId, int size) =>
        NetworkChannels.IsValid(channelId) && size > 0 && size <= MessageSize(channelId);
}
