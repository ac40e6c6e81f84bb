using System.Numerics;
using Engine.Input;

namespace Engine.Ui;

public sealed partial class InputField
{
    /// <summary>How far a long text stands to the left, so that the caret is in sight.</summary>
    private float _scrolled;

    private void Show()
    {
        _shownComposition = IsFocused ? Input.Composition : "";
        var shown = _isPassword ? new string('•', _text.Length) : _text;
        if (_placeholder.Exists())
            _placeholder.SceneObject.SetActive(shown.Length + _shownComposition.Length == 0);

        if (!_textComponent.Exists())
            return;

        _textComponent.Value = IsFocused ? shown.Insert(_editor.Caret, _shownComposition) : shown;
        var caret = IsFocused ? PlaceOf(_textComponent, _editor.Caret + _shownComposition.Length) : 0;
        ScrollTo(_textComponent.RectTransform, caret);
        if (_caret.Exists())
        {
            _caret.SceneObject.SetActive(IsFocused);
            _caret.AnchoredPosition = _caret.AnchoredPosition with { X = caret - _scrolled };
        }

        if (_selection.Exists())
            ShowSelection(_selection, caret);
    }

    private void ScrollTo(RectTransform text, float caret)
    {
        var before = _scrolled;
        var room = MathF.Max(0, text.Size.X - (_caret.Exists() ? _caret.Size.X : 0));
        _scrolled = MathF.Max(0, Math.Clamp(_scrolled, caret - room, caret));
        text.AnchoredPosition += new Vector2(before - _scrolled, 0);
    }

    private void ShowSelection(RectTransform selection, float caret)
    {
        var isShown = IsFocused && _editor.Anchor != _editor.Caret && _shownComposition.Length == 0;
        selection.SceneObject.SetActive(isShown);
        if (!isShown)
            return;

        var anchor = PlaceOf(_textComponent!, _editor.Anchor);
        selection.AnchoredPosition = selection.AnchoredPosition with { X = MathF.Min(anchor, caret) - _scrolled };
        selection.SizeDelta = selection.SizeDelta with { X = MathF.Abs(anchor - caret) };
    }

    /// <summary>The distance from the text's left edge to the place before a character.</summary>
    private static float PlaceOf(Text text, int character)
    {
        var x = 0f;
        foreach (ref readonly var glyph in text.Layout.Glyphs)
        {
            if (glyph.Cluster >= character)
                break;

            x = glyph.Position.X + glyph.Advance;
        }

        return x;
    }

    private static int IndexAt(Text text, float localX)
    {
        var x = localX - text.RectTransform.Rect.X;
        foreach (ref readonly var glyph in text.Layout.Glyphs)
        {
            if (x < glyph.Position.X + glyph.Advance / 2)
                return glyph.Cluster;
        }

        return int.MaxValue;
    }

    private Rect PlaceOnScreen
    {
        get
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            RectTransform.GetWorldCorners(corners);
            return Rect.FromMinMax(CanvasPoints.ToScreen(this, corners[0]), CanvasPoints.ToScreen(this, corners[2]));
        }
    }
}
