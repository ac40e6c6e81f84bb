namespace Engine.Rendering;

/// <summary>The graphics device: renders the frames that <see cref="RenderSystem"/> prepares.</summary>
public interface IRenderDevice
{
    /// <summary>The graphics API of all devices, by the name that reports use.</summary>
    const string Api = "OpenGLCore";

    /// <summary>The name that the graphics driver reports.</summary>
    string Name { get; }
    string Vendor { get; }
    string Version { get; }

    GraphicsLimits Limits => new();

    /// <summary>Renders the views of a frame in their order; the device keeps no reference to the frame.</summary>
    void Draw(RenderFrame frame);

    /// <summary>Reads a texture's pixels, or those of the screen, as RGBA from the lowest row up.</summary>
    byte[] ReadPixels(RenderTexture? source);

    /// <summary>Copies the present picture of the screen into a texture; false if there is none yet.</summary>
    bool CopyScreen(RenderTexture target) => false;

    /// <summary>Compiles a material's shaders, so that its first frame does not stall.</summary>
    void WarmUp(Material material);

    /// <summary>
    /// Uploads up to <paramref name="mostBytes"/> of a texture that will be shown later, so that its first frame does not stall; true once
    /// it is complete.
    /// </summary>
    bool Prepare(Texture2D texture, int mostBytes) => true;
}
