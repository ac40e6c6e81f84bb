namespace Engine.Network;

/// <summary>The limits of the variable-length integer format, shared by writer and reader.</summary>
internal static class PackedInteger
{
    public const uint OneByteMaximum = 240;
    public const uint TwoByteMaximum = 2287;
    public const uint ThreeByteMaximum = 67823;

    public const byte TwoByteMarker = 241;
    public const byte ThreeByteMarker = 249;

    /// <summary>The marker after <see cref="ThreeByteMarker"/> stands for this many bytes, each further marker for one more.</summary>
    public const int SmallestMarkedBytes = 3;
}
