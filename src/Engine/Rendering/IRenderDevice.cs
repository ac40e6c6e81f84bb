namespace Engine.Rendering;

/// <summary>Draws frames that the headless side has put together.</summary>
public interface IRenderDevice
{
    /// <summary>By which name reports know the way in which all devices draw.</summary>
    const string Api = "OpenGLCore";

    /// <summary>What the graphics hardware calls itself.</summary>
    string Name { get; }
    string Vendor { get; }
    string Version { get; }

    GraphicsLimits Limits => new();

    /// <summary>Draws the views of a frame in their order; nothing of the frame is kept after the call.</summary>
    void Draw(RenderFrame frame);

    /// <summary>Reads a texture's pixels, or those of the screen, as RGBA from the lowest row up.</summary>
    byte[] ReadPixels(RenderTexture? source);

    /// <summary>Copies what the screen shows now into a texture; false where it shows nothing yet.</summary>
    bool CopyScreen(RenderTexture target) => false;

    /// <summary>Prepares a material's programs, so that its first frame does not stall.</summary>
    void WarmUp(Material material);

    /// <summary>Takes over so many bytes of a texture that will be shown later; true once all of it is there, so that its first frame does not stall.</summary>
    bool Prepare(Texture2D texture, int mostBytes) => true;
}
