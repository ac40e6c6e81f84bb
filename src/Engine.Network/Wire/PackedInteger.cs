namespace Engine.Network;

/// <summary>The bounds of the variable-length integer form that writer and reader share.</summary>
internal static class PackedInteger
{
    public const uint OneByteMaximum = 240;
    public const uint TwoByteMaximum = 2287;
    public const uint ThreeByteMaximum = 67823;

    public const byte TwoByteMarker = 241;
    public const byte ThreeByteMarker = 249;

    /// <summary>The marker after <see cref="ThreeByteMarker"/> announces this many bytes, each further one a byte more.</summary>
    public const int SmallestMarkedBytes = 3;
}
