using Engine.Rendering;
using Engine.Ui;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Engine.Desktop;

/// <summary>Draws SVG pictures, each into a texture of its own, so that one that nobody shows any more frees its memory.</summary>
public sealed class VectorArt : IVectorArt
{
    private const int LongestSide = 2048;

    /// <summary>Clear pixels around a picture, so that its edges stay soft.</summary>
    private const int Margin = 4;

    /// <summary>Each smaller copy for the device needs a pixel at least.</summary>
    private const int ShortestSide = 16;

    private readonly List<WaitingPicture> _waiting = [];
    private bool _isGathering;

    /// <summary>A picture shows what is in it: others would be read from wherever it says, also from the player's disk.</summary>
    static VectorArt() =>
        (SvgDocument.ResolveExternalImages, SvgDocument.ResolveExternalElements, SvgDocument.ResolveExternalXmlEntites) = (ExternalType.None, ExternalType.None, ExternalType.None);

    public Sprite Draw(string svg, int pixels)
    {
        var source = new SKSvg();
        var picture = source.FromSvg(svg) ?? throw new FormatException("The picture is no valid SVG.");
        var bounds = picture.CullRect;
        var longer = MathF.Max(bounds.Width, bounds.Height);
        var scale = Math.Clamp(longer, pixels, LongestSide) / longer;
        var (width, height) = ((int)MathF.Ceiling(bounds.Width * scale), (int)MathF.Ceiling(bounds.Height * scale));
        var texture = new Texture2D(Math.Max(width + Margin * 2, ShortestSide), Math.Max(height + Margin * 2, ShortestSide)) { Filter = TextureFilter.Trilinear, IsCutOut = true };
        _waiting.Add(new WaitingPicture(source, scale, texture));
        if (!_isGathering)
            DrawWaiting();

        return new Sprite(texture, new Rect(Margin, texture.Height - Margin - height, width, height), 2);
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

    private void DrawWaiting()
    {
        if (_waiting.Count > 0)
            DrawNow();
    }

    private void DrawNow()
    {
        Parallel.ForEach(_waiting, static picture => picture.Draw());
        _waiting.Clear();
    }

    /// <summary>A picture whose texture is still empty.</summary>
    private readonly record struct WaitingPicture(SKSvg Source, float Scale, Texture2D Texture)
    {
        public void Draw()
        {
            var (picture, info) = (Source.Picture!, new SKImageInfo(Texture.Width, Texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
            using var bitmap = new SKBitmap(info);
            using (var canvas = new SKCanvas(bitmap))
            {
                canvas.Clear();
                // Textures begin with their lowest row.
                canvas.Translate(Margin, Texture.Height - Margin);
                canvas.Scale(Scale, -Scale);
                canvas.Translate(-picture.CullRect.Left, -picture.CullRect.Top);
                canvas.DrawPicture(picture);
            }

            unsafe
            {
                fixed (byte* target = Texture.Pixels)
                    bitmap.PeekPixels().ReadPixels(info.WithAlphaType(SKAlphaType.Unpremul), (nint)target, info.RowBytes);
            }

            Texture.Changed();
            Texture.IsFinished = true;
            Source.Dispose();
        }
    }
}
