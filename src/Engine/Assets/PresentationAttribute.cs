namespace Engine;

/// <summary>Marks asset types, and single fields, that only matter for pictures and sound.</summary>
/// <remarks>
/// With <see cref="RuntimeOptions.SkipsPresentation"/>, such fields, and all fields whose type is exactly such an asset type, are not read
/// from content.
/// </remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface | AttributeTargets.Field | AttributeTargets.Property, Inherited = false)]
public sealed class PresentationAttribute : Attribute;
