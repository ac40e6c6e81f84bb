using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Says above a control why it does nothing, or what it would do, without covering any other.</summary>
public sealed partial class RefusalView : UiBehaviour
{
    public const float SecondsToRead = 1.5f;

    private const float SecondsToCome = 0.12f;
    private const float SecondsToLeave = 0.25f;
    private const float AboveControl = 14;

    /// <summary>From the edges of the screen.</summary>
    private const float Margin = 24;

    /// <summary>What is longer goes on in the next line.</summary>
    private const float WidestLine = 620;

    [Part] private CanvasGroup _note = null!;
    [Part] private Text _reason = null!;

    private Tween _showing;
    private RectTransform? _control;
    private Func<bool>? _holds;

    public bool IsShown => _note.SceneObject.ActiveSelf;

    /// <param name="holds">Whether it is still true; what is not is no longer shown.</param>
    public void Show(RectTransform control, string reason, float seconds = SecondsToRead, Func<bool>? holds = null)
    {
        (_control, _holds) = (control, holds);
        var note = (RectTransform)_note.Transform;
        _note.SceneObject.SetActive(true);

        // Its place depends on its size, so that the text cannot wait for the next frame.
        _reason.Value = reason;
        _reason.GetComponent<LayoutElement>()!.PreferredWidth = MathF.Min(_reason.PreferredWidth, WidestLine);
        LayoutSystem.RebuildNow(note);

        note.AnchoredPosition = FindPlace(control, note.Size);

        _showing.Kill();
        _note.Alpha = 0;
        note.LocalScale = new Vector3(0.8f);
        note.TweenScale(1, SecondsToCome).Ease(Ease.OutBack).For(this);
        _showing = Tween.Sequence()
            .Append(_note.TweenFade(1, SecondsToCome))
            .AppendPause(seconds)
            .Append(_note.TweenFade(0, SecondsToLeave))
            .OnComplete(() => _note.SceneObject.SetActive(false))
            .For(this);
    }

    /// <summary>Takes back what was said about a control, because it is no longer true.</summary>
    public void TakeBack(RectTransform control)
    {
        if (_control != control)
            return;

        _showing.Kill();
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

    protected override void Update()
    {
        if (IsShown && _holds?.Invoke() == false)
            TakeBack(_control!);
    }
}
