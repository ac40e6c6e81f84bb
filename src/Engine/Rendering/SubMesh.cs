namespace Engine.Rendering;

/// <summary>A range of a mesh's indices that is drawn with its own material.</summary>
public readonly record struct SubMesh(int FirstIndex, int IndexCount);
