namespace Engine.Rendering;

/// <summary>One call for the device: a run of instances that share mesh, material and overrides.</summary>
public readonly record struct DrawBatch(
    Mesh Mesh, int SubMesh, Material Material, MaterialPropertyBlock? Block, int FirstInstance, int InstanceCount);
