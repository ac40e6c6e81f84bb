namespace Engine.Generators.Network;

/// <summary>A copy of Engine.Network.WireForm, because generators cannot reference that assembly.</summary>
internal enum WireFormChoice
{
    Standard,
    Packed,
    Fixed,
    Byte,
    Int16,
    CountOnly,
    None,
}
