namespace Engine.Rendering;

/// <summary>Something the graphics device keeps a copy of: a mesh or a texture.</summary>
public abstract class GraphicsResource : DataAsset
{
    /// <summary>Rises with every change, so that the device knows when its copy is old.</summary>
    public int Version { get; private set; }

    /// <summary>The device's own copy; nobody else reads it.</summary>
    public object? DeviceCopy { get; set; }

    public void Changed() => Version++;
}
