/*
 * Splits a string into letters without tags and runs of equal style, which TextLayout shapes one
 * by one. Read copies the letters and lets TryReadTag look at each "<"; a known tag changes the
 * current style, and Begin starts a run with it that lasts until the next one. The buffer is
 * reused, so Letters holds only until the next Read.
 */
using System.Globalization;

namespace Engine.Ui;

/// <summary>
/// Separates a text from its tags: &lt;b&gt;, &lt;s&gt;, &lt;size=N&gt;, &lt;size=N%&gt; and &lt;color=#...&gt;; all others stay in the text.
/// </summary>
internal sealed class RichText
{
    /// <summary>An invisible character that follows a "&lt;" which does not begin a tag.</summary>
    public const char NoTag = '\0';

    private readonly Stack<TextRun> _open = new();
    private char[] _letters = [];

    public int Length { get; private set; }
    public ReadOnlySpan<char> Letters => _letters.AsSpan(0, Length);
    public List<TextRun> Runs { get; } = [];

    public void Read(string text, float fontSize, bool hasTags)
    {
        if (_letters.Length < text.Length)
            _letters = new char[Math.Max(text.Length, _letters.Length * 2)];

        Length = 0;
        Runs.Clear();
        _open.Clear();
        var current = new TextRun(0, 1, false, false, null);
        Runs.Add(current);
        for (var i = 0; i < text.Length; i++)
        {
            if (hasTags && text[i] == '<' && TryReadTag(text.AsSpan(i), fontSize, ref current, out var length))
            {
                Begin(current);
                i += length - 1;
                continue;
            }

            // A NoTag has done its work by now, because TryReadTag does not know a tag that begins
            // with it.
            if (text[i] is not ('\r' or NoTag))
                _letters[Length++] = text[i];
        }
    }

    private void Begin(TextRun run)
    {
        // Tags without letters between them would leave an empty run, so the later style replaces
        // the earlier one.
        if (Runs[^1].Start == Length)
            Runs.RemoveAt(Runs.Count - 1);

        Runs.Add(run with { Start = Length });
    }

    private bool TryReadTag(ReadOnlySpan<char> text, float fontSize, ref TextRun current, out int length)
    {
        length = text.IndexOf('>') + 1;
        if (length == 0)
            return false;

        var tag = text[1..(length - 1)];
        if (tag is "/b" or "/s" or "/size" or "/color")
        {
            // Every closing tag returns to the style before the latest open tag, whatever its
            // name. With none open, it stays in the text.
            if (!_open.TryPop(out var before))
                return false;

            current = before;
            return true;
        }

        var next = current;
        if (tag is "b")
            next = next with { IsBold = true };
        else if (tag is "s")
            next = next with { IsStruck = true };
        else if (tag.StartsWith("size=") && TryReadSize(tag[5..], fontSize, out var scale))
            next = next with { Scale = scale };
        else if (tag.StartsWith("color=") && Color.TryParse(tag[6..], out var color))
            next = next with { Color = color };
        else
            return false;

        _open.Push(current);
        current = next;
        return true;
    }

    private static bool TryReadSize(ReadOnlySpan<char> value, float fontSize, out float scale)
    {
        var isPercent = value.EndsWith("%");
        var isNumber = float.TryParse(isPercent ? value[..^1] : value, NumberStyles.Float, CultureInfo.InvariantCulture, out scale);
        // At font size 60, both 90 and 150% give 1.5. The lower limit prevents a division by zero.
        scale /= isPercent ? 100 : MathF.Max(fontSize, 0.01f);
        return isNumber && scale is > 0 and < 1000;
    }
}
