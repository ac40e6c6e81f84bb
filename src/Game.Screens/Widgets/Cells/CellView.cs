/*
 * Animates the scale, position and alpha of a list cell, and passes taps on to its listeners.
 * Enter stores the index and hands Transition to Perform, which completes running animations
 * through GiveWay and then starts the chosen entrance, delayed by the index so that cells follow
 * one another. A tap takes the same way through GiveWay before it swings the cell. ScaleIn and
 * TranslateX share one tween field and read the resting value from the transform itself, so an
 * earlier run has to be completed first. Trembling has its own tween and saved pose, which only
 * SetShakeAnimation touches.
 */
using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Widgets;

/// <summary>The animation with which a cell appears.</summary>
public enum CellTransition
{
    None,
    Scale,
    FadeIn,
    Translate,
    Punch,
}

/// <summary>Animates a cell of a list: as it appears, under the mouse, when it is tapped, and while cells can be rearranged.</summary>
public partial class CellView : UiBehaviour, IEntering, IPointerClickHandler, IPointerEnterHandler, IPointerExitHandler
{
    /// <summary>
    /// Negative, so that a swing shrinks the cell first: magnitude 1 gives an offset of about
    /// -0.067 on each axis, magnitude 2 about -0.133.
    /// </summary>
    private const float PunchShare = -1 / 15f;

    private Bounce? _bounce;
    private Tween _clickTween;
    private Tween _entrance;
    private Tween _shakeIconAnimation;
    /// <summary>
    /// Holds the pose from before the trembling, and means something only while _shakeIconAnimation
    /// is alive.
    /// </summary>
    private Vector3 _originalPosition;
    private Vector3 _originalRotation;

    [Field] public partial CellTransition Transition { get; set; } = CellTransition.Scale;

    /// <summary>Ignores taps.</summary>
    [Bind] public partial bool ShouldBlockClick { get; set; }

    [Field] public partial bool UseDefaultClickAnimation { get; set; } = true;

    /// <summary>The index in the list. Later cells appear later.</summary>
    public int Index
    {
        get;
        set
        {
            field = value;
            OnIndexChanged();
        }
    }

    [Field] public ObjectEvent OnClick { get; private set; } = new();

    public Action<CellView>? ClickCallback { get; private set; }

    public virtual RectTransform AttachPoint => RectTransform;

    /// <summary>
    /// The index is assigned first, so OnIndexChanged runs while ClickCallback still holds its
    /// previous value.
    /// </summary>
    public virtual void SetupInput(int index, Action<CellView>? clickCallback) => (Index, ClickCallback) = (index, clickCallback);

    public virtual void SetSelected(bool selected)
    {
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        // A cell without a Selectable passes this test and can be tapped.
        if (ShouldBlockClick || GetComponent<Selectable>() is { IsInteractable: false })
            return;

        // A button plays its own sound.
        if (!GetComponent<ClickSound>().Exists())
            SoundsManager.Play(SoundType.ButtonCommon, SceneObject);

        OnClick.Invoke();
        ClickCallback?.Invoke(this);
        // The listeners have run by now and may have destroyed the cell, hence the second check.
        if (UseDefaultClickAnimation && this.Exists())
            AnimPunchScale();
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (!pointer.IsHovering || ShouldBlockClick)
            return;

        if (!_bounce.Exists())
            _bounce = AddComponent<Bounce>();

        _bounce.SetHovered(true);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        // ShouldBlockClick is not asked here, so a cell that gets blocked while hovered can still
        // return to its normal state.
        if (_bounce.Exists() && pointer.IsHovering)
            _bounce.SetHovered(false);
    }

    public void Enter(int index)
    {
        // Has to come before Perform, since the delays are computed from Index.
        Index = index;
        Perform(Transition);
    }

    public void Perform(CellTransition transition)
    {
        GiveWay();
        switch (transition)
        {
            case CellTransition.None:
                break;
            case CellTransition.Scale:
                ScaleIn();
                break;
            case CellTransition.FadeIn:
                FadeIn();
                break;
            case CellTransition.Translate:
                TranslateX();
                break;
            case CellTransition.Punch:
                Punch();
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(transition));
        }
    }

    /// <summary>Plays the animation for a tap: the cell shrinks and swings back.</summary>
    public void AnimPunchScale(float magnitude = 1)
    {
        GiveWay();
        _clickTween = Swing(magnitude, 0.3f);
    }

    public void ScaleIn(float duration = 0.2f, float delayFactor = 0.03f, float scaleFactor = 0.9f, float maxDelay = 0.2f)
    {
        // Completing puts the cell at its resting scale before that is read. Stopped halfway at
        // 0.95, it would take 0.95 as its rest and stay smaller.
        _entrance.Kill(complete: true);
        var rest = RectTransform.LocalScale;
        RectTransform.LocalScale = rest * scaleFactor;
        _entrance = RectTransform.TweenScale(rest, duration).Delay(Delay(delayFactor, maxDelay)).Ease(Ease.OutBack).For(this);
        FadeIn(0.6f, duration, delayFactor, maxDelay);
    }

    public void FadeIn(float initialAlpha = 0.6f, float duration = 0.2f, float delayFactor = 0.03f, float maxDelay = 0.2f) =>
        Fade(initialAlpha, 1, duration, Delay(delayFactor, maxDelay));

    public void FadeOut(float initialAlpha = 0.6f, float duration = 0.2f, float delayFactor = 0.03f, float maxDelay = 0.2f) =>
        Fade(initialAlpha, 0, duration, Delay(delayFactor, maxDelay));

    public void TranslateX(float duration = 0.2f, float delayFactor = 0.03f, int translation = 100, float maxDelay = 0.2f)
    {
        _entrance.Kill(complete: true);
        var rest = RectTransform.LocalPosition;
        RectTransform.LocalPosition = rest with { X = rest.X - translation };
        _entrance = RectTransform.TweenLocalMove(rest, duration).Delay(Delay(delayFactor, maxDelay)).Ease(Ease.OutBack).For(this);
        FadeIn(0.6f, duration, delayFactor, maxDelay);
    }

    /// <summary>
    /// Counts from Index + 1, so even the first cell waits 0.08 seconds by default, and from index
    /// 4 on the wait stays at 0.4.
    /// </summary>
    public void Punch(float magnitude = 0.8f, float duration = 0.3f, float delayFactor = 0.08f, float maxDelay = 0.4f) =>
        Swing(magnitude, duration).Delay(MathF.Min((Index + 1) * delayFactor, maxDelay));

    /// <summary>Lets the cell tremble while cells can be rearranged.</summary>
    public void SetShakeAnimation(bool isShaking)
    {
        // Repeated calls change nothing. Otherwise a second start would save a pose in mid-tremble
        // as the original one.
        if (isShaking && !_shakeIconAnimation.IsAlive)
        {
            (_originalPosition, _originalRotation) = (RectTransform.LocalPosition, RectTransform.LocalEulerAngles);
            _shakeIconAnimation = Tween.Sequence()
                .Insert(0, RectTransform.ShakePosition(new Vector3(2), 4, vibrations: 6, fadeOut: false))
                .Insert(0, RectTransform.ShakeAngles(new Vector3(0, 0, 30), 4, vibrations: 10, randomness: 4, fadeOut: false))
                .Loops(-1).For(this);
        }
        else if (!isShaking && _shakeIconAnimation.IsAlive)
        {
            // The loop has no end to complete, so the tween is just stopped and the saved pose
            // written back afterwards.
            _shakeIconAnimation.Kill();
            (RectTransform.LocalPosition, RectTransform.LocalEulerAngles) = (_originalPosition, _originalRotation);
        }
    }

    /// <summary>
    /// Runs on each assignment of Index, even of an equal value, and in Enter before the entrance
    /// starts.
    /// </summary>
    protected virtual void OnIndexChanged()
    {
    }

    /// <summary>Gives the cell its own size back, so that another animation starts from it. The cell grows under the mouse again afterwards.</summary>
    private void GiveWay()
    {
        _entrance.Kill(complete: true);
        _clickTween.Kill(complete: true);
        if (_bounce.Exists())
            _bounce.GiveWay();
    }

    /// <summary>
    /// With the defaults of 0.03 and 0.2, index 0 starts at once, index 3 waits 0.09 seconds, and
    /// index 7 or later waits 0.2.
    /// </summary>
    private float Delay(float factor, float most) => MathF.Min(Index * factor, most);

    private Tween Swing(float magnitude, float duration) =>
        RectTransform.PunchScale(new Vector3(magnitude * PunchShare), duration).Ease(Ease.InOutElastic).For(this);

    private void Fade(float from, float to, float duration, float delay)
    {
        // Without a CanvasGroup there is no fade, while the scaling or moving of the caller still
        // runs.
        if (GetComponent<CanvasGroup>() is not { } group)
            return;

        // Set before the delay, so the cell already shows this alpha while it waits for its turn.
        group.Alpha = from;
        group.TweenFade(to, duration).Delay(delay).Ease(Ease.OutBack).For(this);
    }
}
