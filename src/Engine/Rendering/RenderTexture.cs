namespace Engine.Rendering;

/// <summary>A texture that cameras draw into.</summary>
public sealed class RenderTexture : Texture
{
    public RenderTexture(int width, int height, int depthBits = 24)
    {
        DepthBits = depthBits;
        // Without depth nothing solid is drawn, so there are no edges to smooth.
        AntiAliasing = depthBits > 0 ? 0 : 1;
        Resize(width, height);
    }

    /// <summary>0 for a texture without depth buffer.</summary>
    public int DepthBits { get; }

    /// <summary>Samples per pixel, for smooth edges; 0 for as many as the screen has.</summary>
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
