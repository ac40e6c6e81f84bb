namespace Engine.Network;

/// <summary>The four numbered lanes of a connection and what each guarantees.</summary>
public static class NetworkChannels
{
    public const int Count = 4;

    /// <summary>Whether everything on the channel arrives, once and in order; the others may lose, repeat and reorder.</summary>
    public static bool IsReliable(int channelId) => (channelId & 1) == 0;

    public static bool IsValid(int channelId) => (uint)channelId < Count;
}
