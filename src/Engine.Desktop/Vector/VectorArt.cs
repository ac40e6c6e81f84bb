using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Engine.Rendering;
using Engine.Ui;
using SkiaSharp;
using Svg.Skia;

namespace Engine.Desktop;

/// <summary>Draws SVG pictures into atlas textures.</summary>
public sealed class VectorArt : IVectorArt
{
    /// <summary>Just enough for nine icons side by side.</summary>
    private const int AtlasSize = 2096;
    private const int Margin = 4;

    /// <summary>Pictures stay for a while when content is unloaded, and are there when it comes back.</summary>
    private const int MostPagesKept = 2;

    /// <summary>Where pictures are. Their pages live as long as somebody shows one of them, or they are kept.</summary>
    private readonly Dictionary<(Int128 Picture, int Pixels), (WeakReference<Texture2D> Page, Rect Place)> _drawn = [];

    /// <summary>The pages from which pictures were taken last, the latest at the end.</summary>
    private readonly List<Texture2D> _kept = [];

    private readonly List<WaitingPicture> _waiting = [];
    private bool _isGathering;

    /// <summary>Where new pictures go.</summary>
    private (Texture2D Texture, AtlasPacker Packer)? _page;

    public Sprite Draw(string svg, int pixels)
    {
        var key = (Identify(svg), pixels);
        if (!_drawn.TryGetValue(key, out var drawn) || !drawn.Page.TryGetTarget(out var page))
        {
            (page, var place) = DrawAnew(svg, pixels);
            _drawn[key] = drawn = (new WeakReference<Texture2D>(page), place);
        }

        Keep(page);
        return new Sprite(page, drawn.Place, 2);
    }

    private void Keep(Texture2D page)
    {
        if (_kept.Count > 0 && _kept[^1] == page)
            return;

        _kept.Remove(page);
        _kept.Add(page);
        if (_kept.Count > MostPagesKept)
            _kept.RemoveAt(0);
    }

    public void DrawTogether(Action action)
    {
        _isGathering = true;
        try
        {
            action();
        }
        finally
        {
            _isGathering = false;
            DrawWaiting();
        }
    }

    private static Int128 Identify(string svg) => MemoryMarshal.Read<Int128>(SHA256.HashData(MemoryMarshal.AsBytes(svg.AsSpan())));

    private (Texture2D Texture, Rect Place) DrawAnew(string svg, int pixels)
    {
        var source = new SKSvg();
        var picture = source.FromSvg(svg) ?? throw new FormatException("The picture is no valid SVG.");
        var bounds = picture.CullRect;
        var longer = MathF.Max(bounds.Width, bounds.Height);
        var scale = Math.Clamp(longer, pixels, AtlasSize - Margin * 2) / longer;
        var (width, height) = ((int)MathF.Ceiling(bounds.Width * scale), (int)MathF.Ceiling(bounds.Height * scale));
        var (texture, x, y) = FindPlace(width + Margin * 2, height + Margin * 2);
        _waiting.Add(new WaitingPicture(source, scale, texture, x, y, width + Margin * 2, height + Margin * 2));
        if (!_isGathering)
            DrawWaiting();

        return (texture, new Rect(x + Margin, y + Margin, width, height));
    }

    private void DrawWaiting()
    {
        if (_waiting.Count > 0)
            DrawNow();
    }

    private void DrawNow()
    {
        var pictures = new byte[_waiting.Count][];
        Parallel.For(0, pictures.Length, i => pictures[i] = _waiting[i].Draw());
        for (var i = 0; i < pictures.Length; i++)
        {
            _waiting[i].Texture.SetPixels(_waiting[i].X, _waiting[i].Y, _waiting[i].Width, _waiting[i].Height, pictures[i], topDown: true);
            _waiting[i].Source.Dispose();
        }

        _waiting.Clear();
    }

    private (Texture2D Texture, int X, int Y) FindPlace(int width, int height)
    {
        if (_page is { } page && page.Packer.TryPlace(width, height, out var x, out var y))
            return (page.Texture, x, y);

        // Whatever else comes goes to the next page.
        DrawWaiting();
        _page?.Texture.IsFinished = true;
        page = (new Texture2D(AtlasSize, AtlasSize) { Filter = TextureFilter.Trilinear, IsAtlas = true }, new AtlasPacker(AtlasSize, AtlasSize));
        _page = page;
        if (!page.Packer.TryPlace(width, height, out x, out y))
            throw new ArgumentException($"A picture of {width}x{height} pixels does not fit the atlas.");

        return (page.Texture, x, y);
    }

    /// <summary>A picture whose place in the atlas is still empty.</summary>
    private readonly record struct WaitingPicture(SKSvg Source, float Scale, Texture2D Texture, int X, int Y, int Width, int Height)
    {
        public byte[] Draw()
        {
            var (picture, info) = (Source.Picture!, new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
            using var bitmap = new SKBitmap(info);
            using (var canvas = new SKCanvas(bitmap))
            {
                canvas.Clear();
                canvas.Translate(Margin, Margin);
                canvas.Scale(Scale);
                canvas.Translate(-picture.CullRect.Left, -picture.CullRect.Top);
                canvas.DrawPicture(picture);
            }

            var straight = new byte[info.BytesSize];
            unsafe
            {
                fixed (byte* target = straight)
                    bitmap.PeekPixels().ReadPixels(info.WithAlphaType(SKAlphaType.Unpremul), (nint)target, info.RowBytes);
            }

            return straight;
        }
    }
}
