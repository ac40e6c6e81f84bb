namespace Engine.Rendering;

/// <summary>One draw call: instances that share mesh, material and overrides.</summary>
public readonly record struct DrawBatch(
    Mesh Mesh, int SubMesh, Material Material, MaterialPropertyBlock? Block, int FirstInstance, int InstanceCount);
