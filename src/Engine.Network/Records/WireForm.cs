namespace Engine.Network;

/// <summary>The serialisation of one value.</summary>
public enum WireForm
{
    /// <summary>32 and 64-bit integers as variable-length integers, all other values in their full size.</summary>
    Standard,

    /// <summary>A variable-length integer, which is short for small values.</summary>
    Packed,

    /// <summary>All bytes of the type, little-endian.</summary>
    Fixed,

    /// <summary>One byte, whatever the type's size.</summary>
    Byte,

    /// <summary>Two bytes, whatever the type's size.</summary>
    Int16,

    /// <summary>Only the length of an array; its elements arrive with default values.</summary>
    CountOnly,

    /// <summary>Not sent; the value arrives as the default.</summary>
    None,
}
