using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Ui;

/// <summary>Breaks a text into lines and puts every glyph at its place; works without a screen.</summary>
public sealed partial class TextLayout
{
    /// <summary>Between capitals a blank has to be wider, or outlined words run together.</summary>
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

    /// <summary>The room that the arranged lines take.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Some letters were left out, since there was no font for them.</summary>
    public bool LacksLetters => _shaped.Exists(static glyph => glyph.Glyph < 0);

    /// <summary>Takes a text over; arranging it anew for another room or size needs no new shaping.</summary>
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

                // What belongs to the letter before it, as an accent or the colour of a hand does, names that one, and so stays with it.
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

    /// <summary>Arranges the text in a room; a size other than the settings' one scales everything.</summary>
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

    /// <summary>The largest whole size between two bounds at which the text fits the room.</summary>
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
