namespace Engine.Network;

/// <summary>The four channels of a connection and their guarantees.</summary>
public static class NetworkChannels
{
    public const int Count = 4;

    /// <summary>Whether all messages on the channel arrive, once and in order; the other channels may lose, repeat and reorder them.</summary>
    public static bool IsReliable(int channelId) => (channelId & 1) == 0;

    public static bool IsValid(int channelId) => (uint)channelId < Count;
}
