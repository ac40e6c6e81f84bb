namespace Engine;

/// <summary>Marks kinds of assets, and single fields, that only matter to who sees or hears them.</summary>
/// <remarks>With <see cref="RuntimeOptions.SkipsPresentation"/>, such fields and all of exactly such a type stay as code has set them.</remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface | AttributeTargets.Field | AttributeTargets.Property, Inherited = false)]
public sealed class PresentationAttribute : Attribute;
