namespace Engine.Rendering;

/// <summary>A texture to which cameras render.</summary>
public sealed class RenderTexture : Texture
{
    public RenderTexture(int width, int height, int depthBits = 24)
    {
        DepthBits = depthBits;
        // Without a depth buffer no solid objects are drawn, so there are no edges to smooth.
        AntiAliasing = depthBits > 0 ? 0 : 1;
        Resize(width, height);
    }

    /// <summary>Bits of the depth buffer; 0 for a texture without one.</summary>
    public int DepthBits { get; }

    /// <summary>Samples per pixel for anti-aliasing; 0 for the same number as the screen.</summary>
    public int AntiAliasing { get; set; }

    public void Resize(int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(width, 1);
        ArgumentOutOfRangeException.ThrowIfLessThan(height, 1);
        if (width == Width && height == Height)
            return;

        Width = width;
        Height = height;
        Changed();
    }
}
