namespace Engine.Rendering;

/// <summary>Shader values for a single renderer; they take precedence over those of the material and over global ones.</summary>
public sealed class MaterialPropertyBlock : PropertySet;
