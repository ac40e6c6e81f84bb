namespace Engine.Rendering;

/// <summary>A mesh or a texture, of which the graphics device keeps a copy.</summary>
public abstract class GraphicsResource : DataAsset
{
    /// <summary>Increases with every change, so that the device knows when its copy is outdated.</summary>
    public int Version { get; private set; }

    /// <summary>The device's own copy; only the device uses it.</summary>
    public object? DeviceCopy { get; set; }

    public void Changed() => Version++;
}
