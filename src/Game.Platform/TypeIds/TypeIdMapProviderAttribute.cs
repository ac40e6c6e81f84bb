namespace Game.Platform.TypeIds;

/// <summary>Marks a class with a type-id map that other assets refer to.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TypeIdMapProviderAttribute : Attribute;
