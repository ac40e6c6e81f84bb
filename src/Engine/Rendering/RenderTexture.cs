namespace Engine.Rendering;

/// <summary>A texture that cameras draw into.</summary>
public sealed class RenderTexture : Texture
{
    public RenderTexture(int width, int height, int depthBits = 24)
    {
        DepthBits = depthBits;
        Resize(width, height);
    }

    /// <summary>0 for a texture without depth buffer.</summary>
    public int DepthBits { get; }

    /// <summary>Samples per pixel, for smooth edges.</summary>
    public int AntiAliasing { get; set; } = 1;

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
