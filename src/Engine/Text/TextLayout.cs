using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Ui;

/// <summary>Breaks a text into lines and computes the position of every glyph; works without a screen.</summary>
public sealed partial class TextLayout
{
    /// <summary>Factor on the width of spaces between capital letters, because outlined words would otherwise seem to touch.</summary>
    private const float BlankOfCapitals = 1.5f;

    private readonly RichText _source = new();
    private readonly List<ShapedGlyph> _shaped = [];
    private readonly List<int> _runOf = [];
    private readonly List<PlacedGlyph> _glyphs = [];
    private readonly List<TextLine> _lines = [];
    private TextSettings _settings;
    private IGlyphs _font = null!;

    public ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(_glyphs);
    public IReadOnlyList<TextLine> Lines => _lines;

    /// <summary>Width and height of the arranged lines.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Whether characters were left out because no font has them.</summary>
    public bool LacksLetters => _shaped.Exists(static glyph => glyph.Glyph < 0);

    /// <summary>Sets the text and shapes its glyphs; another room or size does not need new shaping.</summary>
    public void SetText(string text, in TextSettings settings, IGlyphs font)
    {
        _settings = settings;
        _font = font;
        _source.Read(text, settings.FontSize, settings.IsRich);
        _shaped.Clear();
        _runOf.Clear();
        var (letter, nextLetter) = (0, 0);
        for (var run = 0; run < _source.Runs.Count; run++)
        {
            var start = _source.Runs[run].Start;
            var end = run + 1 < _source.Runs.Count ? _source.Runs[run + 1].Start : _source.Length;
            var first = _shaped.Count;
            font.Shape(_source.Letters[start..end], _shaped);
            for (var i = first; i < _shaped.Count; i++)
            {
                while (nextLetter <= _shaped[i].Cluster + start)
                    (letter, nextLetter) = (nextLetter, nextLetter + StringInfo.GetNextTextElementLength(_source.Letters[nextLetter..]));

                // Combining characters, such as accents and the skin colours of emoji, get the index of their base character, so that they
                // stay together.
                _shaped[i] = _shaped[i] with { Cluster = letter, Advance = _shaped[i].Advance * (IsBetweenCapitals(letter) ? BlankOfCapitals : 1) };
                _runOf.Add(run);
            }
        }
    }

    private bool IsBetweenCapitals(int blank)
    {
        var letters = _source.Letters;
        return letters[blank] == ' ' && blank > 0 && blank + 1 < letters.Length
            && (char.IsUpper(letters[blank - 1]) || char.IsUpper(letters[blank + 1])) && !char.IsLower(letters[blank - 1]) && !char.IsLower(letters[blank + 1]);
    }

    /// <summary>Arranges the text in a room; a font size other than that of the settings scales everything.</summary>
    public void Arrange(Vector2 room, float? fontSize = null)
    {
        var size = fontSize ?? _settings.FontSize;
        BreakLines(_settings.Wraps ? room.X : float.MaxValue, room.Y, size);
        if (_settings.Wraps && (int)_settings.Alignment % 3 == 1 && EndsInStrays())
            EvenOut(room, size);

        Align(room);
        if (_settings.AlignsOutlines)
            AlignOutlines(room);
    }

    /// <summary>Finds the largest whole font size between two limits at which the text fits the room.</summary>
    public float FindBestSize(Vector2 room, float smallest, float largest)
    {
        var (low, high) = ((int)MathF.Ceiling(smallest), (int)largest);
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            BreakLines(_settings.Wraps ? room.X : float.MaxValue, float.MaxValue, middle);
            if (Size.X <= room.X + 0.01f && Size.Y <= room.Y + 0.01f && !_splitWord)
                low = middle;
            else
                high = middle - 1;
        }

        return Math.Max(low, smallest);
    }
}
