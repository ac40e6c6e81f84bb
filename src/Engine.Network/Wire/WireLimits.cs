namespace Engine.Network;

/// <summary>What a message may hold at most, whatever it claims.</summary>
public static class WireLimits
{
    /// <summary>UTF-8 bytes of one text; its header reserves 0 for an absent text.</summary>
    public const int TextBytes = short.MaxValue;

    /// <summary>Elements of one array, unless the reader of that array names another limit.</summary>
    public const int Elements = 4096;
}
