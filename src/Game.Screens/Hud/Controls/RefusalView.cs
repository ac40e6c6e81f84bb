using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Says above a control why it does nothing, or what it would do.</summary>
public sealed partial class RefusalView : UiBehaviour
{
    private const float SecondsToCome = 0.12f;
    private const float SecondsToRead = 1.5f;
    private const float SecondsToLeave = 0.25f;
    private const float AboveControl = 14;

    /// <summary>From the edges of the screen.</summary>
    private const float Margin = 24;

    [Part] private CanvasGroup _note = null!;

    private Tween _showing;

    [Bind] public partial string Reason { get; set; } = "";

    public bool IsShown => _note.SceneObject.ActiveSelf;

    public void Show(RectTransform control, string reason, float seconds = SecondsToRead)
    {
        Reason = reason;
        var note = (RectTransform)_note.Transform;
        _note.SceneObject.SetActive(true);
        LayoutSystem.RebuildNow(note);

        var top = RectTransform.InverseTransformPoint(control.TransformPoint(new Vector3(control.Rect.Center.X, control.Rect.Max.Y, 0)));
        var room = RectTransform.Rect.Width / 2 - note.Size.X / 2 - Margin;
        note.AnchoredPosition = new Vector2(Math.Clamp(top.X, -room, room), top.Y + AboveControl);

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

    protected override void Awake() => _note.SceneObject.SetActive(false);
}
