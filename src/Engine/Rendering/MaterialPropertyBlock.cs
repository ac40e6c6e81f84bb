namespace Engine.Rendering;

/// <summary>Values for one renderer alone, looked up before those of its material and the global ones.</summary>
public sealed class MaterialPropertyBlock : PropertySet;
