namespace Engine.Network;

/// <summary>Limits for the content of messages, whatever size they claim.</summary>
public static class WireLimits
{
    /// <summary>Maximum UTF-8 bytes of one text; one value of its header is reserved for null.</summary>
    public const int TextBytes = short.MaxValue;

    /// <summary>Maximum elements of one array, unless the reader of that array gives another limit.</summary>
    public const int Elements = 4096;
}
