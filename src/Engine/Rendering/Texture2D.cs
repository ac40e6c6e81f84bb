namespace Engine.Rendering;

/// <summary>A texture whose pixels the program writes; the first row is the lowest one.</summary>
[Presentation]
public sealed class Texture2D : Texture
{
    private byte[] _pixels;

    public Texture2D(int width, int height, TextureFormat format = TextureFormat.Rgba32)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(width, 1);
        ArgumentOutOfRangeException.ThrowIfLessThan(height, 1);
        Width = width;
        Height = height;
        Format = format;
        _pixels = new byte[width * height * BytesPerPixel];
    }

    public TextureFormat Format { get; }

    public int BytesPerPixel => Format switch
    {
        TextureFormat.Vector4 => 16,
        TextureFormat.Rgba32 => 4,
        _ => 1,
    };

    /// <summary>All pixels; empty once only the device holds them. Call <see cref="GraphicsResource.Changed"/> after writing to them.</summary>
    public Span<byte> Pixels => _pixels;

    /// <summary>The pixels as an array, which remains valid after the texture has released it.</summary>
    internal byte[] Memory => _pixels;

    /// <summary>Whether the texture is an atlas to which pictures are added over time; the space between them is never displayed.</summary>
    public bool IsAtlas { get; init; }

    /// <summary>Whether the picture has transparent parts, whose colour must not show at its edges when it is scaled down.</summary>
    public bool IsCutOut { get; init; }

    /// <summary>
    /// The rectangle that changed since the device last copied it; its right and upper ends are exclusive. An empty one stands for the
    /// whole texture.
    /// </summary>
    public (int X, int Y, int EndX, int EndY) ChangedArea { get; private set; }

    public static Texture2D FromColor(Color32 color)
    {
        var texture = new Texture2D(1, 1);
        texture.SetPixel(0, 0, color);
        return texture;
    }

    public Color32 GetPixel(int x, int y)
    {
        var at = (y * Width + x) * BytesPerPixel;
        return Format == TextureFormat.Rgba32
            ? new Color32(_pixels[at], _pixels[at + 1], _pixels[at + 2], _pixels[at + 3])
            : new Color32(_pixels[at], 0, 0);
    }

    public void SetPixel(int x, int y, Color32 color)
    {
        if (Format == TextureFormat.Vector4)
            throw new InvalidOperationException("A texture of floats takes its values through SetPixels.");

        ReadOnlySpan<byte> pixel = [color.R, color.G, color.B, color.A];
        SetPixels(x, y, 1, 1, pixel[..BytesPerPixel]);
    }

    /// <summary>Writes a rectangle of pixels, whose rows start at the bottom or, as in image files, at the top.</summary>
    public void SetPixels(int x, int y, int width, int height, ReadOnlySpan<byte> pixels, bool topDown = false)
    {
        if (x < 0 || y < 0 || x + width > Width || y + height > Height)
            throw new ArgumentOutOfRangeException(nameof(width), $"{width}x{height} at {x}, {y} leaves the texture of {Width}x{Height}.");

        var rowBytes = width * BytesPerPixel;
        for (var row = 0; row < height; row++)
        {
            var source = topDown ? height - 1 - row : row;
            pixels.Slice(source * rowBytes, rowBytes).CopyTo(_pixels.AsSpan(((y + row) * Width + x) * BytesPerPixel));
        }

        var before = ChangedArea;
        ChangedArea = before.EndY == 0
            ? (x, y, x + width, y + height)
            : (Math.Min(before.X, x), Math.Min(before.Y, y), Math.Max(before.EndX, x + width), Math.Max(before.EndY, y + height));
        Changed();
    }

    /// <summary>Adds transparent rows above the existing ones.</summary>
    public void Grow(int height)
    {
        Array.Resize(ref _pixels, Width * height * BytesPerPixel);
        ChangedArea = (0, 0, Width, Height);
        Height = height;
        Changed();
    }

    /// <summary>The device calls this after it has copied the current pixels.</summary>
    public void ForgetChangedArea() => ChangedArea = default;

    /// <summary>The device calls this after it has copied the final pixels of a finished texture.</summary>
    public void ForgetPixels() => _pixels = [];
}
