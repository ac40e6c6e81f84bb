namespace Game.Platform.TypeIds;

/// <summary>Marks a class that brings a map of entries for others to name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TypeIdMapProviderAttribute : Attribute;
