namespace Engine.Rendering;

/// <summary>Accepts frames and draws nothing, for tests and for measurements of the work before the device.</summary>
public sealed partial class NullRenderDevice : IRenderDevice
{
    [Dependency] private partial Screen Screen { get; }

    public string Name => "None";
    public string Vendor => "None";
    public string Version => "0";

    public void Draw(RenderFrame frame)
    {
    }

    public byte[] ReadPixels(RenderTexture? source)
    {
        var size = source.Exists() ? source.Size : Screen.Size;
        return new byte[(int)size.X * (int)size.Y * 4];
    }

    public void WarmUp(Material material)
    {
    }
}
