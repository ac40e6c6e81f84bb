using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>
/// A note above one of the player's controls, placed so that it covers no other control. <see cref="Tutorials.MatchLessons"/> provides its text.
/// </summary>
public sealed partial class ControlNote : UiBehaviour
{
    private const float SecondsToCome = 0.12f;
    private const float SecondsToLeave = 0.25f;
    private const float AboveControl = 14;

    /// <summary>Distance from the edges of the screen.</summary>
    private const float Margin = 24;

    /// <summary>The width in design units above which lines are wrapped.</summary>
    private const float WidestLine = 620;

    [Part] private CanvasGroup _note = null!;
    [Part] private Text _words = null!;

    private Tween _fading;

    public bool IsShown => _note.SceneObject.ActiveSelf;

    public void Show(RectTransform control, string words)
    {
        var note = (RectTransform)_note.Transform;
        _note.SceneObject.SetActive(true);

        // Set without a binding, which would update the text in the next frame only: the note's position depends on its size.
        _words.Value = words;
        _words.GetComponent<LayoutElement>()!.PreferredWidth = MathF.Min(_words.PreferredWidth, WidestLine);
        LayoutSystem.RebuildNow(note);

        note.AnchoredPosition = FindPlace(control, note.Size);

        _fading.Kill();
        _note.Alpha = 0;
        note.LocalScale = new Vector3(0.8f);
        note.TweenScale(1, SecondsToCome).Ease(Ease.OutBack).For(this);
        _fading = _note.TweenFade(1, SecondsToCome).For(this);
    }

    /// <param name="fades">Whether to fade out slowly, because the text is still true and no other note follows.</param>
    public void Hide(bool fades)
    {
        _fading.Kill();
        if (fades)
            _fading = _note.TweenFade(0, SecondsToLeave).OnComplete(() => _note.SceneObject.SetActive(false)).For(this);
        else
            _note.SceneObject.SetActive(false);
    }

    /// <summary>Finds the centre of the note's lower edge: above the control, to the left of controls at its right, and above all others.</summary>
    private Vector2 FindPlace(RectTransform control, Vector2 size)
    {
        var own = AreaOf(control);
        var room = (RectTransform.Rect.Width - size.X) / 2 - Margin;
        var place = new Rect(Math.Clamp(own.Center.X, -room, room) - size.X / 2, own.Max.Y + AboveControl, size.X, size.Y);
        Rect[] others = [.. RectTransform.Parent!.GetComponentsInChildren<SkillSlotView>().Select(other => AreaOf(other.RectTransform)).OrderBy(static other => other.Y)];
        foreach (var other in others)
        {
            if (other.Overlaps(place))
                place = other.X >= own.Max.X ? place with { X = other.X - AboveControl - size.X } : place with { Y = other.Max.Y + AboveControl };
        }

        return new Vector2(place.Center.X, place.Y);
    }

    private Rect AreaOf(RectTransform element)
    {
        var (min, max) = (RectTransform.InverseTransformPoint(element.TransformPoint(element.Rect.Min.AsVector3())), RectTransform.InverseTransformPoint(element.TransformPoint(element.Rect.Max.AsVector3())));
        return Rect.FromMinMax(new Vector2(min.X, min.Y), new Vector2(max.X, max.Y));
    }

    protected override void Awake() => _note.SceneObject.SetActive(false);
}
