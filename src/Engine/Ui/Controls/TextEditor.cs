using System.Globalization;
using System.Text;
using Engine.Input;

namespace Engine.Ui;

/// <summary>A text with a caret and a selection, which applies editing keys to them.</summary>
internal sealed class TextEditor
{
    public string Text { get; private set; } = "";
    public int Caret { get; private set; }

    /// <summary>The end of the selection that stays in place while the caret moves.</summary>
    public int Anchor { get; private set; }

    /// <summary>The allowed characters; others are removed from typed or pasted text.</summary>
    public CharacterSet Accepted { get; set; }

    /// <summary>Whether letters become capitals.</summary>
    public bool Capitalizes { get; set; }

    /// <summary>The greatest length of the text, in UTF-16 units; 0 for no limit. Typed or pasted text that is too long loses its end.</summary>
    public int Limit { get; set; }

    private (int Start, int End) Selection => (Math.Min(Caret, Anchor), Math.Max(Caret, Anchor));

    public void Begin(string text)
    {
        Text = text;
        Caret = Anchor = text.Length;
    }

    /// <summary>Moves the caret to an index; inside a combined character, to its beginning.</summary>
    public void MoveTo(int index, bool keepAnchor)
    {
        Caret = WholeLength(Text, Math.Clamp(index, 0, Text.Length));
        if (!keepAnchor)
            Anchor = Caret;
    }

    public void SelectAll() => (Anchor, Caret) = (0, Text.Length);

    /// <summary>Replaces the selection by typed or pasted text. If nothing of that text is accepted, the selection stays.</summary>
    public void Insert(string text)
    {
        text = text.ReplaceLineEndings(" ");
        if (Accepted == CharacterSet.LettersAndDigits)
            text = string.Concat(text.EnumerateRunes().Where(static letter => Rune.IsLetterOrDigit(letter) || letter.Value == ' '));

        if (Capitalizes)
            text = text.ToUpperInvariant();

        var (start, end) = Selection;
        var room = Limit > 0 ? Limit - (Text.Length - (end - start)) : text.Length;
        text = text[..WholeLength(text, Math.Clamp(room, 0, text.Length))];
        if (text.Length > 0)
            Replace(text);
    }

    /// <summary>Applies a key; true if text, caret or selection changed.</summary>
    public bool Press(in KeyPress press, IClipboard? clipboard)
    {
        var before = (Text, Caret, Anchor);
        switch (press.Key)
        {
            case Key.Left:
                MoveTo(Step(-1), press.Shift);
                break;
            case Key.Right:
                MoveTo(Step(1), press.Shift);
                break;
            case Key.Home:
                MoveTo(0, press.Shift);
                break;
            case Key.End:
                MoveTo(Text.Length, press.Shift);
                break;
            case Key.Backspace:
                Delete(-1);
                break;
            case Key.Delete:
                Delete(1);
                break;
            case Key.A when press.Command:
                SelectAll();
                break;
            case Key.C or Key.X or Key.V when press.Command && clipboard != null:
                Exchange(press.Key, clipboard);
                break;
        }

        return before != (Text, Caret, Anchor);
    }

    /// <summary>
    /// The longest length up to a limit that splits no combined character, such as a letter with an accent or an emoji with a skin colour.
    /// </summary>
    public static int WholeLength(string text, int limit)
    {
        var length = 0;
        limit = Math.Min(limit, text.Length);
        while (length < limit && StringInfo.GetNextTextElementLength(text, length) is var next && length + next <= limit)
            length += next;

        return length;
    }

    private void Exchange(Key key, IClipboard clipboard)
    {
        var (start, end) = Selection;
        if (key == Key.V)
            Insert(clipboard.Text);
        else if (end > start)
            clipboard.Text = Text[start..end];

        if (key == Key.X)
            Replace("");
    }

    private void Delete(int direction)
    {
        if (Caret == Anchor)
            Anchor = Step(direction);

        Replace("");
    }

    private void Replace(string text)
    {
        var (start, end) = Selection;
        Text = Text[..start] + text + Text[end..];
        Caret = Anchor = start + text.Length;
    }

    private int Step(int direction) =>
        direction < 0 ? WholeLength(Text, Math.Max(0, Caret - 1)) : Caret + StringInfo.GetNextTextElementLength(Text, Caret);
}
