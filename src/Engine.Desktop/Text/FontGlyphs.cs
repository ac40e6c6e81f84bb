using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Engine.Desktop;

/// <summary>Shapes text with the game's font, or the system's Chinese one for missing letters, and draws letters when they are first seen.</summary>
public sealed class FontGlyphs : IGlyphs, IDisposable
{
    private const int AtlasSize = 4096;

    /// <summary>Enough for the letters of a few screens.</summary>
    private const int FirstHeight = 512;

    private readonly List<FontFace> _faces = [];
    private readonly SystemFonts _systemFonts = new();
    private readonly Buffer _buffer = new();
    private readonly Dictionary<int, GlyphImage> _images = [];
    private readonly Dictionary<int, int> _faceOf = [];
    private readonly AtlasPacker _packer = new(AtlasSize, FirstHeight);
    private readonly List<WaitingGlyph> _waiting = [];
    private readonly Texture2D _atlas = new(AtlasSize, FirstHeight, TextureFormat.Single8) { IsAtlas = true };

    /// <summary>Opens the game's fonts, the first one preferred; letters that none of them has come from the system.</summary>
    public FontGlyphs(params ReadOnlySpan<FontData> fonts)
    {
        foreach (var font in fonts)
        {
            using var data = SKData.CreateCopy(font.Content);
            _faces.Add(new FontFace(SKTypeface.FromData(data) ?? throw new InvalidDataException($"The font {font.Name} cannot be read.")));
        }
    }

    public float Ascent => _faces[0].Ascent;
    public float Descent => _faces[0].Descent;
    public Texture? Atlas => _atlas;
    public int AtlasGeneration { get; private set; }

    public void Shape(ReadOnlySpan<char> text, List<ShapedGlyph> glyphs)
    {
        for (var start = 0; start < text.Length;)
        {
            var face = FaceAt(text, start, out var next);
            while (next < text.Length && FaceAt(text, next, out var after) == face)
                next = after;

            ShapePart(text[start..next], start, face, glyphs);
            start = next;
        }
    }

    public bool TryGetImage(int glyph, out GlyphImage image)
    {
        if (!_images.TryGetValue(glyph, out image))
            _images[glyph] = image = Draw(glyph);

        return image.Pixels.Width > 0;
    }

    /// <summary>Draws the letters that came up since the last call, on all cores; runs before anything reads the atlas.</summary>
    public void DrawWaiting()
    {
        if (_waiting.Count > 0)
            DrawNow();
    }

    public void Dispose()
    {
        ForgetWaiting();
        foreach (var face in _faces)
            face.Dispose();

        _buffer.Dispose();
        _atlas.DestroyNow();
    }

    private void DrawNow()
    {
        var pictures = new byte[_waiting.Count][];
        Parallel.For(
            0, pictures.Length, static () => new DistanceField(),
            (i, _, field) =>
            {
                pictures[i] = _waiting[i].Draw(field);
                return field;
            },
            static _ => { });
        for (var i = 0; i < pictures.Length; i++)
            _atlas.SetPixels(_waiting[i].X, _waiting[i].Y, _waiting[i].Width, _waiting[i].Height, pictures[i], topDown: true);

        ForgetWaiting();
    }

    private void ShapePart(ReadOnlySpan<char> text, int offset, int face, List<ShapedGlyph> glyphs)
    {
        _buffer.ClearContents();
        _buffer.AddUtf16(text);
        _buffer.GuessSegmentProperties();

        // Arabic letters join in the direction in which they are read, and come out in that in which they stand.
        var isBackward = _buffer.Direction == Direction.RightToLeft;
        _buffer.Direction = isBackward ? Direction.RightToLeft : Direction.LeftToRight;
        _faces[face].Shaper.Shape(_buffer);
        var infos = _buffer.GetGlyphInfoSpan();
        var positions = _buffer.GetGlyphPositionSpan();
        for (var place = 0; place < infos.Length; place++)
        {
            var i = isBackward ? infos.Length - 1 - place : place;
            ref readonly var position = ref positions[i];
            glyphs.Add(new ShapedGlyph(
                face << 16 | (int)infos[i].Codepoint, (int)infos[i].Cluster + offset, position.XAdvance / (float)FontFace.Scale,
                new Vector2(position.XOffset, position.YOffset) / FontFace.Scale));
        }
    }

    private int FaceAt(ReadOnlySpan<char> text, int index, out int next)
    {
        var isPair = char.IsHighSurrogate(text[index]) && index + 1 < text.Length && char.IsLowSurrogate(text[index + 1]);
        next = index + (isPair ? 2 : 1);
        var codepoint = isPair ? char.ConvertToUtf32(text[index], text[index + 1]) : text[index];
        if (codepoint < ' ')
            return 0;

        if (!_faceOf.TryGetValue(codepoint, out var face))
            _faceOf[codepoint] = face = FindFace(codepoint);

        return face;
    }

    private int FindFace(int codepoint)
    {
        var known = _faces.FindIndex(face => face.Has(codepoint));
        if (known >= 0)
            return known;

        if (_systemFonts.Find(codepoint) is not { } typeface)
            return 0;

        _faces.Add(new FontFace(typeface));
        return _faces.Count - 1;
    }

    private GlyphImage Draw(int glyph)
    {
        const float size = GlyphField.LetterSize;
        var path = _faces[glyph >> 16].OutlineOf((ushort)glyph, size);
        if (path == null)
            return default;

        const int margin = GlyphField.Margin;
        var bounds = path.TightBounds;
        var (left, top) = ((int)MathF.Floor(bounds.Left) - margin, (int)MathF.Floor(bounds.Top) - margin);
        var (width, height) = ((int)MathF.Ceiling(bounds.Right) + margin - left, (int)MathF.Ceiling(bounds.Bottom) + margin - top);
        int x, y;
        while (!_packer.TryPlace(width, height, out x, out y))
        {
            if (_atlas.Height < AtlasSize)
                _atlas.Grow(_packer.Height *= 2);
            else
                StartAgain();
        }

        _waiting.Add(new WaitingGlyph(path, left, top, width, height, x, y));
        return new GlyphImage(new Rect(x, y, width, height), new Rect(left / size, -(top + height) / size, width / size, height / size));
    }

    private void ForgetWaiting()
    {
        foreach (var glyph in _waiting)
            glyph.Path.Dispose();

        _waiting.Clear();
    }

    private void StartAgain()
    {
        ForgetWaiting();
        _packer.Clear();
        _images.Clear();
        AtlasGeneration++;
    }

    /// <summary>An outline whose place in the atlas is still empty.</summary>
    private readonly record struct WaitingGlyph(SKPath Path, int Left, int Top, int Width, int Height, int X, int Y)
    {
        public byte[] Draw(DistanceField field) => field.Draw(Path, Left, Top, Width, Height);
    }
}
