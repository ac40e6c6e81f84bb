using System.Buffers;
using System.Globalization;
using System.Numerics;
using System.Text;
using Engine.Rendering;
using Engine.Ui;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Engine.Desktop;

/// <summary>Shapes text with the game's fonts, or with system fonts for missing characters, and draws glyphs at their first use.</summary>
public sealed class FontGlyphs : IGlyphs, IDisposable
{
    private const int AtlasSize = 4096;

    /// <summary>The atlas's initial height in pixels: enough for the glyphs of a few screens.</summary>
    private const int FirstHeight = 512;

    /// <summary>Mark characters that no font has; they are invisible.</summary>
    private const int NoFace = -1, NoGlyph = -1;

    /// <summary>Stands for each letter that no font has, so that no player's name is invisible.</summary>
    private const string Box = "□";

    /// <summary>The range of characters that Chinese and other languages share, such as dashes and quotation marks.</summary>
    private const int FirstSharedSign = 0x2000;

    private const int LastSharedSign = 0x206f;

    /// <summary>Tabular figures: all digits have the same width, so that a number that counts up does not move.</summary>
    private static readonly Feature[] Features = [new(Tag.Parse("tnum"))];

    private readonly List<FontFace> _faces = [];
    private readonly int _ownFaces;
    private readonly SystemFonts _systemFonts = new();
    private readonly Buffer _buffer = new();
    private readonly Dictionary<int, GlyphImage> _images = [];
    private readonly Dictionary<int, int> _faceOf = [];
    private readonly AtlasPacker _packer = new(AtlasSize, FirstHeight);
    private readonly List<WaitingGlyph> _waiting = [];
    private readonly Texture2D _atlas = new(AtlasSize, FirstHeight, TextureFormat.Single8) { IsAtlas = true };

    /// <summary>
    /// Opens the game's fonts. The first one is for Chinese and determines the height of all lines; the others are preferred for all
    /// characters that they have. Characters without a font are taken from system fonts.
    /// </summary>
    public FontGlyphs(params ReadOnlySpan<FontData> fonts)
    {
        foreach (var font in fonts)
        {
            using var data = SKData.CreateCopy(font.Content);
            _faces.Add(new FontFace(SKTypeface.FromData(data) ?? throw new InvalidDataException($"The font {font.Name} cannot be read.")));
        }

        _ownFaces = _faces.Count;
    }

    public float Ascent => _faces[0].Ascent;
    public float Descent => _faces[0].Descent;
    public Texture? Atlas => _atlas;
    public int AtlasGeneration { get; private set; }

    /// <summary>Whether a font may still be found for characters that <see cref="Shape"/> has left out.</summary>
    public bool IsSearching => _systemFonts.IsSearching;

    public bool CanWrite(ReadOnlySpan<char> text)
    {
        // The caller needs the final answer, so this waits for the search.
        while (!HasFaces(text) && _systemFonts.IsSearching)
        {
            TakeFound();
            _systemFonts.Wait();
        }

        return HasFaces(text);
    }

    private bool HasFaces(ReadOnlySpan<char> text)
    {
        // One search through the system's fonts looks for all letters that were asked for before it.
        var (face, hasAll) = (NoFace, true);
        for (var i = 0; i < text.Length;)
        {
            face = FaceAt(text, i, face, out i);
            hasAll &= face != NoFace;
        }

        return hasAll;
    }

    public void Shape(ReadOnlySpan<char> text, List<ShapedGlyph> glyphs)
    {
        var face = NoFace;
        for (var start = 0; start < text.Length;)
        {
            face = FaceAt(text, start, face, out var next);
            while (next < text.Length && FaceAt(text, next, face, out var after) == face)
                next = after;

            if (face != NoFace)
                ShapePart(text[start..next], start, face, glyphs);
            else
                ShapeMissing(text[start..next], start, glyphs);

            start = next;
        }
    }

    public bool TryGetImage(int glyph, out GlyphImage image)
    {
        if (!_images.TryGetValue(glyph, out image))
            _images[glyph] = image = Draw(glyph);

        return image.Pixels.Width > 0;
    }

    /// <summary>Draws the glyphs that were requested since the last call, on all cores; runs before the atlas is read.</summary>
    public void DrawWaiting()
    {
        TakeFound();
        if (_waiting.Count > 0)
            DrawNow();
    }

    public void Dispose()
    {
        _systemFonts.Dispose();
        ForgetWaiting();
        foreach (var face in _faces)
            face.Dispose();

        _buffer.Dispose();
        _atlas.DestroyNow();
    }

    private void TakeFound()
    {
        var wasSearching = IsSearching;
        var found = _systemFonts.TakeFound();
        foreach (var (codepoint, typeface) in found)
            _faceOf[codepoint] = Open(typeface);

        if (found.Length > 0 || (wasSearching && !IsSearching))
            AtlasGeneration++;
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

    private void ShapeMissing(ReadOnlySpan<char> text, int offset, List<ShapedGlyph> glyphs)
    {
        glyphs.Add(new ShapedGlyph(NoGlyph, offset, 0, Vector2.Zero));
        if (IsSearching || FaceAt(Box, 0, NoFace, out _) is not (>= 0 and var face))
            return;

        foreach (var letter in text.EnumerateRunes())
        {
            if (Rune.IsLetterOrDigit(letter))
                ShapePart(Box, offset, face, glyphs);

            offset += letter.Utf16SequenceLength;
        }
    }

    private void ShapePart(ReadOnlySpan<char> text, int offset, int face, List<ShapedGlyph> glyphs)
    {
        _buffer.ClearContents();
        _buffer.AddUtf16(text);
        _buffer.GuessSegmentProperties();

        // The shaper needs the reading direction to join Arabic letters. It returns them from left to right, so they are reversed below.
        var isBackward = _buffer.Direction == Direction.RightToLeft;
        _buffer.Direction = isBackward ? Direction.RightToLeft : Direction.LeftToRight;
        _faces[face].Shaper.Shape(_buffer, Features);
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

    /// <param name="before">The font of the previous character; accents and shared punctuation use the same one.</param>
    private int FaceAt(ReadOnlySpan<char> text, int index, int before, out int next)
    {
        var isWhole = Rune.DecodeFromUtf16(text[index..], out var letter, out var length) == OperationStatus.Done;
        next = index + length;
        if (!isWhole || IsSkinColor(letter) || (Rune.IsControl(letter) && letter.Value != '\n'))
            return NoFace;

        if (letter.Value == '\n' || IsInvisible(letter))
            return Math.Max(before, 0);

        var codepoint = letter.Value;
        if (before != NoFace && IsAddition(letter) && _faces[before].Has(codepoint))
            return before;

        if (!_faceOf.TryGetValue(codepoint, out var face))
            _faceOf[codepoint] = face = FindFace(codepoint);

        return face;
    }

    /// <summary>
    /// Whether the character sets the skin colour of the preceding emoji. It is ignored, because emoji are drawn in the colour of the text.
    /// </summary>
    private static bool IsSkinColor(Rune letter) => letter.Value is >= 0x1f3fb and <= 0x1f3ff;

    /// <summary>Whether the character only joins others or selects a variant, so that no font needs a glyph for it.</summary>
    private static bool IsInvisible(Rune letter) => Rune.GetUnicodeCategory(letter) == UnicodeCategory.Format || letter.Value is >= 0xfe00 and <= 0xfe0f;

    private static bool IsAddition(Rune letter) =>
        letter.Value is >= FirstSharedSign and <= LastSharedSign
        || Rune.GetUnicodeCategory(letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark or UnicodeCategory.ModifierSymbol;

    private int FindFace(int codepoint)
    {
        var own = codepoint < FirstSharedSign ? _faces.FindIndex(1, _ownFaces - 1, face => face.Has(codepoint)) : NoFace;
        if (own == NoFace)
            own = _faces.FindIndex(0, _ownFaces, face => face.Has(codepoint));

        return own == NoFace && _systemFonts.Find(codepoint) is { } typeface ? Open(typeface) : own;
    }

    private int Open(SKTypeface typeface)
    {
        var known = _faces.FindIndex(face => face.Typeface == typeface);
        if (known != NoFace)
            return known;

        _faces.Add(new FontFace(typeface));
        return _faces.Count - 1;
    }

    private GlyphImage Draw(int glyph)
    {
        const float size = GlyphField.LetterSize;
        var path = glyph == NoGlyph ? null : _faces[glyph >> 16].OutlineOf((ushort)glyph, size);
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

    /// <summary>A glyph whose place in the atlas is reserved but not drawn yet.</summary>
    private readonly record struct WaitingGlyph(SKPath Path, int Left, int Top, int Width, int Height, int X, int Y)
    {
        public byte[] Draw(DistanceField field) => field.Draw(Path, Left, Top, Width, Height);
    }
}
