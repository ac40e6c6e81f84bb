namespace Engine.Rendering;

/// <summary>An asset that has a mesh, or makes it at its first use.</summary>
[Presentation]
public interface IMeshSource
{
    Mesh Mesh { get; }
}
