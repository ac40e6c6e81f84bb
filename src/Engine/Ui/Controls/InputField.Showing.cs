/*
 * Displays the state of the text editor: the text or its password dots, the composition, the caret
 * and the selection. Show works in a fixed order, because each step needs the one before: it sets
 * the text, finds the caret in the new layout, scrolls to it, then places the marks by that
 * scroll. PlaceOf turns a text index into a position, and IndexAt does the reverse for clicks and
 * the up and down keys. Layout lines are measured downwards from the top, whereas canvas positions
 * grow upwards, hence the opposite signs for the vertical axis.
 */
using System.Numerics;
using Engine.Input;

namespace Engine.Ui;

public sealed partial class InputField
{
    /// <summary>How far a long text is scrolled to the left and up, so that the caret is visible.</summary>
    private Vector2 _scrolled;

    /// <summary>
    /// Selection marks for the second and later selected lines, cloned on demand and then reused.
    /// </summary>
    private readonly List<RectTransform> _furtherSelections = [];

    private void Show()
    {
        // Remembered so that Update can notice a changed composition and call this method again.
        _shownComposition = IsFocused ? Input.Composition : "";
        // One dot for each UTF-16 unit keeps the editor's indexes valid in the displayed text.
        var shown = _isPassword ? new string('•', _text.Length) : _text;
        if (_placeholder.Exists())
            _placeholder.SceneObject.SetActive(shown.Length + _shownComposition.Length == 0);

        if (!_textComponent.Exists())
            return;

        // The composition is only displayed, not stored in the text. With the caret at 3 and two
        // composed characters, the caret is drawn at index 5.
        _textComponent.Value = IsFocused ? shown.Insert(_editor.Caret, _shownComposition) : shown;
        var caret = IsFocused ? PlaceOf(_textComponent, _editor.Caret + _shownComposition.Length) : default;
        ScrollTo(_textComponent, caret);
        if (_caret.Exists())
        {
            _caret.SceneObject.SetActive(IsFocused);
            Put(_caret, caret.X, TopOf(_textComponent, caret.Line));

            // While text is being composed, the input method's window stays where that began.
            if (IsFocused && _shownComposition.Length == 0)
                TextInputDevice?.Place(CanvasPoints.AreaOf(_caret));
        }

        if (_selection.Exists())
            ShowSelection(_textComponent, _selection, caret);
    }

    private void ScrollTo(Text text, Spot caret)
    {
        var (before, room) = (_scrolled, text.RectTransform.Size);
        room.X = MathF.Max(0, room.X - (_caret.Exists() ? _caret.Size.X : 0));
        // Scrolls no further than needed. With room for 100, a caret at 130 scrolls from 0 to 30;
        // if it then returns to 20, the scroll becomes 20. Without focus the caret is at 0, which
        // shows the start again.
        _scrolled.X = MathF.Max(0, Math.Clamp(_scrolled.X, caret.X - room.X, caret.X));
        if (text.Wraps && text.Layout.Lines.Count > 0)
        {
            var (top, bottom) = (TopOf(text, caret.Line), text.Layout.Lines[caret.Line].Bottom);
            // For a line taller than the field, the inner Min keeps the lower bound from exceeding
            // the upper one, and the line's top is shown.
            _scrolled.Y = MathF.Max(0, Math.Clamp(_scrolled.Y, MathF.Min(bottom - room.Y, top), top));
        }

        // Only the difference is applied, so the offset set in the template is kept.
        text.RectTransform.AnchoredPosition += new Vector2(before.X - _scrolled.X, _scrolled.Y - before.Y);
    }

    private void ShowSelection(Text text, RectTransform selection, Spot caret)
    {
        // During composition the displayed text holds extra characters, so an anchor behind the
        // caret would point to the wrong place.
        var isShown = IsFocused && _editor.Anchor != _editor.Caret && _shownComposition.Length == 0;
        var anchor = isShown ? PlaceOf(text, _editor.Anchor) : caret;
        // The anchor may lie on either side of the caret, so both are ordered by line first, then
        // by distance.
        var (start, end) = (anchor.Line, anchor.X).CompareTo((caret.Line, caret.X)) < 0 ? (anchor, caret) : (caret, anchor);
        while (_furtherSelections.Count < end.Line - start.Line)
            _furtherSelections.Add((RectTransform)selection.SceneObject.Instantiate(selection.Parent!.SceneObject).Transform);

        // Index -1 is the template's own mark, for the first selected line. The loop visits
        // surplus marks as well, to hide those left from a longer selection.
        for (var i = -1; i < _furtherSelections.Count; i++)
        {
            var (mark, line) = (i < 0 ? selection : _furtherSelections[i], start.Line + i + 1);
            mark.SceneObject.SetActive(isShown && line <= end.Line);
            if (!isShown || line > end.Line)
                continue;

            var (from, to) = (line == start.Line ? start.X : 0, line == end.Line ? end.X : text.Layout.Lines[line].Width);
            Put(mark, MathF.Min(from, to), TopOf(text, line));
            mark.SizeDelta = mark.SizeDelta with { X = MathF.Abs(to - from) };
        }
    }

    /// <summary>Moves the caret or selection mark. In a single-line field, its vertical position stays as set in the template.</summary>
    private void Put(RectTransform mark, float x, float top) =>
        mark.AnchoredPosition = new Vector2(x - _scrolled.X, _textComponent!.Wraps ? _scrolled.Y - top : mark.AnchoredPosition.Y);

    /// <summary>Moves the caret to the same horizontal position in the line above or below.</summary>
    private bool MoveToLine(in KeyPress press)
    {
        // Returning false passes the key on to the editor.
        if (press.Key is not (Key.Up or Key.Down) || !_textComponent.Exists() || !_textComponent.Wraps)
            return false;

        var place = PlaceOf(_textComponent, _editor.Caret);
        var line = place.Line + (press.Key == Key.Up ? -1 : 1);
        // Above the first line the caret goes to the start of the text, and below the last one to
        // its end. Shift keeps the anchor, which extends the selection.
        _editor.MoveTo(line < 0 ? 0 : line >= _textComponent.Layout.Lines.Count ? int.MaxValue : IndexAt(_textComponent, new Spot(place.X, line)), press.Shift);
        return true;
    }

    private static float TopOf(Text text, int line) => line < text.Layout.Lines.Count ? text.Layout.Lines[line].Top : 0;

    private static ReadOnlySpan<PlacedGlyph> GlyphsOf(Text text, int line) =>
        line < text.Layout.Lines.Count ? text.Layout.Glyphs.Slice(text.Layout.Lines[line].FirstGlyph, text.Layout.Lines[line].GlyphCount) : [];

    /// <summary>The position before a character.</summary>
    private static Spot PlaceOf(Text text, int character)
    {
        // Searches upwards for the last line that begins at or before the character. If lines
        // begin at 0, 6 and 11, index 6 belongs to the second line, not to the end of the first.
        var line = Math.Max(0, text.Layout.Lines.Count - 1);
        while (line > 0 && !(GlyphsOf(text, line) is [{ Cluster: var first }, ..] && first <= character))
            line--;

        var x = 0f;
        foreach (ref readonly var glyph in GlyphsOf(text, line))
        {
            var (left, right) = (glyph.Position.X, glyph.Position.X + glyph.Advance);
            // Text that runs backward is entered from its right edge. Otherwise x is still the far
            // edge of the previous glyph, or 0 at the start of the line.
            if (glyph.Cluster >= character)
                return new Spot(glyph.IsBackward ? right : x, line);

            x = glyph.IsBackward ? left : right;
        }

        return new Spot(x, line);
    }

    private static int IndexAt(Text text, Vector2 point)
    {
        var (area, line) = (text.RectTransform.Rect, 0);
        // Points below the last line count as in it. The point is local to the text, which moves
        // when scrolled, so no scroll is added.
        while (text.Wraps && line < text.Layout.Lines.Count - 1 && area.Max.Y - point.Y > text.Layout.Lines[line].Bottom)
            line++;

        return IndexAt(text, new Spot(point.X - area.X, line));
    }

    /// <summary>The text index nearest to a position: before or after the character there, whichever edge is closer.</summary>
    private static int IndexAt(Text text, Spot place)
    {
        var glyphs = GlyphsOf(text, place.Line);
        var (nearest, shortest) = (-1, float.MaxValue);
        for (var i = 0; i < glyphs.Length; i++)
        {
            var left = glyphs[i].Position.X;
            // Zero inside the glyph, otherwise the gap to its closer edge: a glyph from 10 to 18
            // is 4 away from 22.
            var distance = MathF.Max(0, MathF.Max(left - place.X, place.X - left - glyphs[i].Advance));
            if (distance < shortest)
                (nearest, shortest) = (i, distance);
        }

        if (nearest >= 0)
        {
            var (glyph, next) = (glyphs[nearest], nearest + 1);
            // True for the left half of a forward glyph or the right half of a backward one, which
            // both lie before the character.
            if (place.X < glyph.Position.X + glyph.Advance / 2 != glyph.IsBackward)
                return glyph.Cluster;

            // Several glyphs can form one character; the index must pass all of them.
            while (next < glyphs.Length && glyphs[next].Cluster == glyph.Cluster)
                next++;

            if (next < glyphs.Length)
                return glyphs[next].Cluster;
        }

        // Behind the last character of a line, the index lies before the first character of the next line.
        return GlyphsOf(text, place.Line + 1) is [{ Cluster: var following }, ..] ? following - 1 : int.MaxValue;
    }

    /// <summary>A position in the text: a line, and the distance from its left end.</summary>
    private readonly record struct Spot(float X, int Line);
}
