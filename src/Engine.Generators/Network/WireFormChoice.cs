namespace Engine.Generators.Network;

/// <summary>The values of Engine.Network.WireForm, which analyzers cannot refer to.</summary>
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
