/*
 * Scales and fades a panel in or out through one shared tween, so that a new call replaces the
 * animation still running.
 */
using System.Numerics;
using Engine.Ui;
using Game.Platform.Objects;

namespace Game.Screens.Characters;

/// <summary>A panel with details that pops in and out.</summary>
public sealed partial class DetailPanel : UiBehaviour
{
    private const float AnimationDuration = 0.2f;

    private Tween _animation;

    private CanvasGroup Group => field.Exists() ? field : field = SceneObject.GetOrAddComponent<CanvasGroup>();

    [Handler]
    public void ShowAnimation()
    {
        // Starts from nothing each time, even if the panel was already visible.
        SceneObject.SetActive(true);
        (RectTransform.LocalScale, Group.Alpha) = (Vector3.Zero, 0);
        Animate(1, Ease.OutBack, null);
    }

    public void HideAnimation(Action? onComplete = null) => Animate(0, Ease.OutCubic, onComplete);

    /// <summary>
    /// The fade has its own easing because OutBack overshoots its end value, which gives the scale
    /// its pop but has no use for opacity.
    /// </summary>
    private void Animate(float end, Ease ease, Action? onComplete)
    {
        _animation.Kill();
        _animation = Tween.Sequence()
            .Append(RectTransform.TweenScale(end, AnimationDuration).Ease(ease))
            .Join(Group.TweenFade(end, AnimationDuration).Ease(Ease.OutCubic))
            .OnComplete(() => onComplete?.Invoke())
            .For(this);
    }
}
