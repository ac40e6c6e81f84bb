namespace Game.Foundation;

/// <summary>Marks an enum field that configuration tools edit as a set of flags.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class FlagFieldAttribute : Attribute;
