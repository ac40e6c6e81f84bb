/*
 * Turns the glyphs shaped by SetText into lines of placed glyphs. BreakLines alternates between
 * FindLineEnd, which picks the glyphs of a line, and AddLine, which has PlaceGlyphs put them side
 * by side, until glyphs or height run out. Each call replaces _glyphs, _lines, Size and
 * _splitWord, so EvenOut and FindBestSize can try widths and sizes with it. Align adds to the
 * positions, so it must run just once after the last BreakLines.
 */
using System.Numerics;

namespace Engine.Ui;

public sealed partial class TextLayout
{
    /// <summary>A last line that is shorter than this share of the longest one is avoided.</summary>
    private const float ShortLine = 0.2f;

    private readonly List<ShapedGlyph> _dots = [];
    private float _dotsWidth;
    /// <summary>
    /// Set when a line had to end within a word for lack of an allowed break; EvenOut and
    /// FindBestSize reject such a result.
    /// </summary>
    private bool _splitWord;

    private void BreakLines(float width, float height, float size)
    {
        _glyphs.Clear();
        _lines.Clear();
        _splitWord = false;
        Size = Vector2.Zero;
        var letters = _source.Letters;
        var start = 0;
        while (start < _shaped.Count)
        {
            var end = FindLineEnd(start, width, size, out var next);
            var isLast = !AddLine(start, end, size, height, hasMore: next < _shaped.Count, width);
            if (isLast)
                return;

            start = next;
        }

        // A line feed at the very end has closed its line, but no glyph follows to start another,
        // so the empty last line is added here.
        if (letters.Length > 0 && letters[^1] == '\n')
            AddLine(_shaped.Count, _shaped.Count, size, height, hasMore: false, width);
    }

    /// <summary>Whether the last line consists only of a short word, or of one to three Chinese characters.</summary>
    private bool EndsInStrays() =>
        _lines.Count > 1 && _lines[^1] is { GlyphCount: > 0 } last && (last.Width < Size.X * ShortLine || (last.GlyphCount <= 3 && _glyphs[last.FirstGlyph].IsIdeographic));

    /// <summary>Breaks the text again into the same number of lines, but with similar lengths.</summary>
    private void EvenOut(Vector2 room, float size)
    {
        var count = _lines.Count;
        var step = size / 2;
        // Starts at the average width and widens by half the font size. Lines of 300 and 20 at
        // size 20 give 160, 170 and so on, until the text fits the same number of lines.
        for (var width = _lines.Sum(line => line.Width) / count; width < room.X; width += step)
        {
            BreakLines(width, room.Y, size);
            if (_lines.Count == count && !_splitWord)
                return;
        }

        BreakLines(room.X, room.Y, size);
    }

    /// <summary>Finds the glyph after the line's last visible one, and the first glyph of the next line.</summary>
    private int FindLineEnd(int start, float width, float size, out int next)
    {
        var letters = _source.Letters;
        var reached = 0f;
        var (lastLetter, lastBreak) = (start, -1);
        for (var i = start; i < _shaped.Count; i++)
        {
            var letter = letters[_shaped[i].Cluster];
            if (letter == '\n')
            {
                next = i + 1;
                return i;
            }

            // Glyphs of one cluster, such as a letter and its accent, are never parted.
            if (i > start && _shaped[i].Cluster != _shaped[i - 1].Cluster)
            {
                lastLetter = i;
                if (LineBreaking.IsAllowed(letters[_shaped[i].Cluster - 1], letter))
                    lastBreak = i;
            }

            reached += AdvanceOf(i, size);
            // Spaces may stick out, and the first cluster stays even if it is too wide, because
            // otherwise BreakLines would not advance. With letters of 5.5, a space of 3 and a
            // width of 15, "ab cd" reaches 19.5 at the c, so the line is "ab" and the next one
            // begins at the c.
            if (reached <= width + 0.01f || letter == ' ' || lastLetter == start)
                continue;

            _splitWord |= lastBreak < 0;
            next = lastBreak < 0 ? lastLetter : lastBreak;
            return TrimEnd(start, next);
        }

        next = _shaped.Count;
        return next;
    }

    /// <summary>
    /// Used only for wrapped lines; spaces before a line feed or at the end of the text count
    /// towards the width.
    /// </summary>
    private int TrimEnd(int start, int end)
    {
        while (end > start && _source.Letters[_shaped[end - 1].Cluster] == ' ')
            end--;

        return end;
    }

    /// <summary>Adds a line; false if there is no room for further lines.</summary>
    private bool AddLine(int start, int end, float size, float height, bool hasMore, float width)
    {
        // An empty line has no glyphs of its own, so it takes its height from the glyph at its
        // start or the last one.
        var scale = start == end ? ScaleAt(Math.Min(start, _shaped.Count - 1)) : 0;
        for (var i = start; i < end; i++)
            scale = MathF.Max(scale, ScaleAt(i));

        var lineHeight = (_font.Ascent + _font.Descent) * size * scale;
        var top = _lines.Count == 0 ? 0 : _lines[^1].Bottom + lineHeight * (_settings.LineSpacing - 1);
        var isCut = _settings.Overflow != TextOverflow.Overflow;
        if (isCut && _lines.Count > 0 && top + lineHeight > height + 0.01f)
            return false;

        // Foresees whether another line of this height would fit, because the dots must go on this
        // one. With lines of 20, a spacing of 1 and a height of 50, the second line starts at 20,
        // and 20 + 40 is too much, so it is the last.
        var endsHere = isCut && hasMore && top + lineHeight * (1 + _settings.LineSpacing) > height + 0.01f;
        var needsDots = _settings.Overflow == TextOverflow.Ellipsis && (endsHere || !_settings.Wraps);
        var first = _glyphs.Count;
        var x = PlaceGlyphs(start, end, size, top + _font.Ascent * size * scale, needsDots, endsHere, width);
        _lines.Add(new TextLine(first, _glyphs.Count - first, x, top, top + lineHeight));
        Size = new Vector2(MathF.Max(Size.X, x), top + lineHeight);
        return !endsHere;
    }

    private float PlaceGlyphs(int start, int end, float size, float baseline, bool needsDots, bool textGoesOn, float width)
    {
        var natural = 0f;
        for (var i = start; i < end; i++)
            natural += AdvanceOf(i, size);

        needsDots &= textGoesOn || natural > width + 0.01f;
        var limit = needsDots ? width - DotsWidth * size : float.MaxValue;
        var reached = 0f;
        for (var i = start; i < end; i++)
        {
            reached += AdvanceOf(i, size);
            if (reached > limit)
                end = i;
        }

        // The pen x moves on in reading order, and only the drawn position is mirrored. Before
        // turned, a glyph goes to bothEnds - x - advance: in a passage from 10 to 40, the one at
        // 10 with width 5 lands at 35. Before number, digits move by shift instead and so keep
        // their order.
        var (x, turned, bothEnds, number, shift) = (0f, start, 0f, start, 0f);
        for (var i = start; i < end; i++)
        {
            if (i >= turned && (IsBackward(i) || (i == start && GoesOnBackward(i))))
                (turned, bothEnds) = FindTurned(i, end, x, size);

            if (i < turned && i >= number && IsInNumber(i))
                (number, shift) = FindNumber(i, turned, x, bothEnds, size);

            var (advance, isBackward) = (AdvanceOf(i, size), i < turned && i >= number);
            Place(_shaped[i], _source.Runs[_runOf[i]], isBackward ? bothEnds - x - advance : i < number ? x + shift : x, baseline, size, advance, isBackward);
            x += advance;
        }

        return needsDots ? AddDots(start, x, baseline, size) : x;
    }

    /// <summary>
    /// Whether a glyph belongs to a right-to-left script (Hebrew, Arabic) inside a left-to-right text, as in a player's name. Texts in such
    /// a language are reversed as a whole.
    /// </summary>
    private bool IsBackward(int glyph) =>
        !_settings.IsRightToLeft && _source.Letters[_shaped[glyph].Cluster] is var letter and (>= '\u0590' and < '\u0900' or >= '\ufb1d' and < '\ufe00' or >= '\ufe70' and < '\ufeff') && !char.IsDigit(letter);

    /// <summary>Finds the end of a right-to-left passage, and the sum of its left and right edges, by which positions are mirrored.</summary>
    private (int End, float BothEnds) FindTurned(int start, int end, float left, float size)
    {
        // Spaces and signs count only if a right-to-left letter follows, so those at the end stay
        // outside. Without such a letter, the returned end is start, and nothing is turned.
        var (last, x, right) = (start - 1, left, left);
        for (var i = start; i < end && (IsBackward(i) || LineBreaking.JoinsWords(_source.Letters[_shaped[i].Cluster])); i++)
        {
            x += AdvanceOf(i, size);
            if (IsBackward(i))
                (last, right) = (i, x);
        }

        return (last + 1, left + right);
    }

    /// <summary>Whether a number at the start of a line continues a right-to-left passage of the previous line.</summary>
    private bool GoesOnBackward(int glyph)
    {
        var before = glyph - 1;
        while (before >= 0 && !IsBackward(before) && LineBreaking.JoinsWords(_source.Letters[_shaped[before].Cluster]))
            before--;

        return before >= 0 && IsBackward(before);
    }

    private bool IsInNumber(int glyph) => LineBreaking.IsInNumber(_source.Letters, _shaped[glyph].Cluster);

    /// <summary>
    /// Finds the end of a number inside a right-to-left passage. The number keeps its own direction, and is shifted as a whole.
    /// </summary>
    private (int End, float Shift) FindNumber(int start, int end, float left, float bothEnds, float size)
    {
        var (i, right) = (start, left);
        for (; i < end && IsInNumber(i); i++)
            right += AdvanceOf(i, size);

        // Mirrored as a block, the number begins at bothEnds - right instead of left. In a passage
        // from 10 to 40, one from 15 to 25 moves by 10.
        return (i, bothEnds - left - right);
    }

    private void Place(in ShapedGlyph glyph, in TextRun run, float x, float baseline, float size, float advance, bool isBackward = false)
    {
        var ownSize = size * run.Scale;
        var position = new Vector2(x + glyph.Offset.X * ownSize, baseline - glyph.Offset.Y * ownSize);
        // The dots after a text that was cut off belong to no character.
        var isIdeographic = glyph.Cluster < _source.Length && LineBreaking.IsIdeographic(_source.Letters[glyph.Cluster]);
        _glyphs.Add(new PlacedGlyph(glyph.Glyph, glyph.Cluster, position, advance, ownSize, run.IsBold, run.IsStruck, isIdeographic, isBackward, run.Color));
    }

    private float AddDots(int lineStart, float x, float baseline, float size)
    {
        // The dots take colour and weight from the line's first glyph, but not its scale, because
        // DotsWidth reserves room for scale 1.
        var run = _source.Runs[_runOf[Math.Min(lineStart, _runOf.Count - 1)]];
        foreach (var dot in Dots)
        {
            var advance = dot.Advance * size;
            Place(dot with { Cluster = _source.Length }, run with { Scale = 1 }, x, baseline, size, advance);
            x += advance;
        }

        return x;
    }

    private void Align(Vector2 room)
    {
        // The alignment divided by 3 is the row, and the remainder is the column; each takes 0,
        // 0.5 or 1 of the free space. So 5 moves the text down by half of it and right by all of
        // it.
        var offset = (room.Y - Size.Y) * ((int)_settings.Alignment / 3 * 0.5f);
        for (var i = 0; i < _lines.Count; i++)
        {
            var line = _lines[i];
            var left = (room.X - line.Width) * ((int)_settings.Alignment % 3 * 0.5f);
            for (var j = line.FirstGlyph; j < line.FirstGlyph + line.GlyphCount; j++)
            {
                var glyph = _glyphs[j];
                // PlaceGlyphs turns nothing in a right-to-left text, so the whole line is mirrored
                // here.
                var x = _settings.IsRightToLeft ? line.Width - glyph.Position.X - glyph.Advance : glyph.Position.X;
                _glyphs[j] = glyph with { Position = new Vector2(left + x, glyph.Position.Y + offset) };
            }

            _lines[i] = line with { Top = line.Top + offset, Bottom = line.Bottom + offset };
        }
    }

    private List<ShapedGlyph> Dots
    {
        get
        {
            if (_dots.Count > 0)
                return _dots;

            _font.Shape("...", _dots);
            foreach (var dot in _dots)
                _dotsWidth += dot.Advance;

            return _dots;
        }
    }

    private float DotsWidth => Dots.Count == 0 ? 0 : _dotsWidth;

    private float ScaleAt(int glyph) => glyph < 0 ? 1 : _source.Runs[_runOf[glyph]].Scale;

    /// <summary>
    /// Letter spacing is a share of the font size: 0.1 at size 20 and scale 1.5 adds 3.
    /// </summary>
    private float AdvanceOf(int glyph, float size) =>
        (_shaped[glyph].Advance + _settings.LetterSpacing) * size * ScaleAt(glyph);
}
