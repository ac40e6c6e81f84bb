using Engine.Rendering;
using Engine.Ui;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Engine.Desktop;

/// <summary>Renders SVG pictures. Each has a texture of its own, whose memory is freed when the picture is no longer displayed.</summary>
public sealed class VectorArt : IVectorArt
{
    private const int LongestSide = 2048;

    /// <summary>Transparent pixels around a picture, so that its edges stay smooth.</summary>
    private const int Margin = 4;

    /// <summary>The minimum side in pixels, so that every mipmap has at least one pixel.</summary>
    private const int ShortestSide = 16;

    private const int BytesPerPixel = 4;

    private readonly List<(VectorPicture Picture, Texture2D Texture)> _waiting = [];
    private bool _isGathering;

    /// <summary>
    /// Disables references to external files, because a picture could otherwise read any address or file on the player's disk.
    /// </summary>
    static VectorArt() =>
        (SvgDocument.ResolveExternalImages, SvgDocument.ResolveExternalElements, SvgDocument.ResolveExternalXmlEntites) = (ExternalType.None, ExternalType.None, ExternalType.None);

    public Sprite Draw(string svg, int pixels)
    {
        var picture = new VectorPicture(svg, pixels);
        var texture = picture.MakeTexture();
        _waiting.Add((picture, texture));
        if (!_isGathering)
            DrawWaiting();

        return picture.MakeSprite(texture);
    }

    public Task<Func<Sprite?>> DrawAhead(string svg, int pixels) => Task.Run<Func<Sprite?>>(() =>
    {
        var picture = new VectorPicture(svg, pixels);
        var drawn = new byte[picture.Width * picture.Height * BytesPerPixel];
        picture.Draw(drawn);
        return () =>
        {
            var texture = picture.MakeTexture();
            drawn.CopyTo(texture.Pixels);
            Finish(texture);
            return picture.MakeSprite(texture);
        };
    });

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
        Parallel.ForEach(_waiting, static waiting =>
        {
            waiting.Picture.Draw(waiting.Texture.Pixels);
            Finish(waiting.Texture);
        });
        _waiting.Clear();
    }

    private static void Finish(Texture2D texture)
    {
        texture.Changed();
        texture.IsFinished = true;
    }

    /// <summary>A picture that was parsed but not drawn yet.</summary>
    private sealed class VectorPicture
    {
        /// <summary>The SVG parser is not thread-safe.</summary>
        private static readonly Lock Reading = new();

        private readonly SKSvg _source = new();
        private readonly SKRect _bounds;
        private readonly float _scale;

        public VectorPicture(string svg, int pixels)
        {
            lock (Reading)
                _bounds = (_source.FromSvg(svg) ?? throw new FormatException("The picture is no valid SVG.")).CullRect;

            var longer = MathF.Max(_bounds.Width, _bounds.Height);
            _scale = Math.Clamp(longer, pixels, LongestSide) / longer;
            (InkWidth, InkHeight) = ((int)MathF.Ceiling(_bounds.Width * _scale), (int)MathF.Ceiling(_bounds.Height * _scale));
        }

        public int Width => Math.Max(InkWidth + Margin * 2, ShortestSide);
        public int Height => Math.Max(InkHeight + Margin * 2, ShortestSide);

        private int InkWidth { get; }
        private int InkHeight { get; }

        public Texture2D MakeTexture() => new(Width, Height) { Filter = TextureFilter.Trilinear, IsCutOut = true };

        public Sprite MakeSprite(Texture2D texture) => new(texture, new Rect(Margin, texture.Height - Margin - InkHeight, InkWidth, InkHeight), 2);

        public void Draw(Span<byte> pixels)
        {
            var info = new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul);
            using var bitmap = new SKBitmap(info);
            using (var canvas = new SKCanvas(bitmap))
            {
                canvas.Clear();
                // Textures start with their lowest row.
                canvas.Translate(Margin, Height - Margin);
                canvas.Scale(_scale, -_scale);
                canvas.Translate(-_bounds.Left, -_bounds.Top);
                canvas.DrawPicture(_source.Picture!);
            }

            unsafe
            {
                fixed (byte* target = pixels)
                    bitmap.PeekPixels().ReadPixels(info.WithAlphaType(SKAlphaType.Unpremul), (nint)target, info.RowBytes);
            }

            _source.Dispose();
        }
    }
}
