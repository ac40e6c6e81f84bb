using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>An arrow that pulsates from time to time, to show that an upgrade is possible.</summary>
public sealed partial class UpgradeArrow : UiBehaviour
{
    private const float PunchSeconds = 0.33f;
    private const float PauseSeconds = 0.75f;

    private Tween _animation;
    private Vector3? _rest;

    [Field] public partial bool Animated { get; set; } = true;

    protected override void OnEnable() => OnAnimatedChanged();
    protected override void OnDisable() => Stop();

    partial void OnAnimatedChanged()
    {
        Stop();
        if (Animated && IsActiveAndEnabled)
        {
            _rest = RectTransform.LocalScale;
            _animation = Tween.Sequence()
                .Append(RectTransform.PunchScale(new Vector3(0.25f), PunchSeconds, vibrations: 3))
                .AppendPause(PauseSeconds)
                .Loops(-1).For(this);
        }
    }

    /// <summary>Stops the animation, and restores the size from before it.</summary>
    private void Stop()
    {
        _animation.Kill();
        (RectTransform.LocalScale, _rest) = (_rest ?? RectTransform.LocalScale, null);
    }
}
