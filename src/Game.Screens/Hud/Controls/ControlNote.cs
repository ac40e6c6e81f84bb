using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>A note above one of the player's controls that covers no other. <see cref="Tutorials.MatchLessons"/> decides what it says.</summary>
public sealed partial class ControlNote : UiBehaviour
{
    private const float SecondsToCome = 0.12f;
    private const float SecondsToLeave = 0.25f;
    private const float AboveControl = 14;

    /// <summary>From the edges of the screen.</summary>
    private const float Margin = 24;

    /// <summary>What is longer goes on in the next line.</summary>
    private const float WidestLine = 620;

    [Part] private CanvasGroup _note = null!;
    [Part] private Text _words = null!;

    private Tween _fading;

    public bool IsShown => _note.SceneObject.ActiveSelf;

    public void Show(RectTransform control, string words)
    {
        var note = (RectTransform)_note.Transform;
        _note.SceneObject.SetActive(true);

        // Its place depends on its size, so that the text cannot wait for the next frame.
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

    /// <param name="fades">It is not gone at once, because what it says still holds and there is nothing else to read.</param>
    public void Hide(bool fades)
    {
        _fading.Kill();
        if (fades)
            _fading = _note.TweenFade(0, SecondsToLeave).OnComplete(() => _note.SceneObject.SetActive(false)).For(this);
        else
            _note.SceneObject.SetActive(false);
    }

    /// <summary>Where the middle of the note's lower edge goes: above the control, beside those to its right, and above the others that stand there.</summary>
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
