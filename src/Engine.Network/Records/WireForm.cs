namespace Engine.Network;

/// <summary>How one value stands on the wire.</summary>
public enum WireForm
{
    /// <summary>32 and 64-bit integers packed, everything else at its own width.</summary>
    Standard,

    /// <summary>Small values in few bytes.</summary>
    Packed,

    /// <summary>All bytes of the type, least significant first.</summary>
    Fixed,

    /// <summary>One byte, whatever the type's width.</summary>
    Byte,

    /// <summary>Two bytes, whatever the type's width.</summary>
    Int16,

    /// <summary>An array's length alone; its elements arrive empty.</summary>
    CountOnly,

    /// <summary>Not sent; arrives with its default.</summary>
    None,
}
