namespace Engine.Rendering;

/// <summary>Something that has a mesh, or can make one when it is first looked at.</summary>
[Presentation]
public interface IMeshSource
{
    Mesh Mesh { get; }
}
