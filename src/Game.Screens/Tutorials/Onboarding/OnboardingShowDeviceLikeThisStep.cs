/*
 * Fades a picture in and out over the match while the controls are hidden, but only if touch is in
 * use. A chain of timers and tweens drives it, and its last link, Leave, finishes the step.
 * OnFinish then brings the controls back.
 */
using Engine.Input;
using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Tutorials;

/// <summary>Shows how to hold a touch device with both hands.</summary>
public sealed partial class OnboardingShowDeviceLikeThisStep : OnboardingTutorialStep
{
    [Dependency] private static partial InputState Input { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    [Field] private float _delayToStartShowAnimation;
    [Field] private float _showAnimationDuration;
    [Field] private float _delayToStartEndAnimation;
    [Field] private float _endAnimationDuration;

    private HoldDeviceLikeThisView? _holdDeviceLikeThis;

    public override void Start()
    {
        base.Start();

        // Players with a mouse or controller need no explanation.
        if (!Input.IsTouchUsed)
        {
            // The ruler still calls OnFinish for these players, so ShowControls(true) runs for
            // them too.
            Finished();
            return;
        }

        Match.View.ShowControls(false);
        _holdDeviceLikeThis = Assets.Load<HoldDeviceLikeThisView>()!.SceneObject.Instantiate(Match.View.SceneObject).GetComponent<HoldDeviceLikeThisView>()!;
        _holdDeviceLikeThis.Text = Localize("hold_device_like_this");
        var group = _holdDeviceLikeThis.CanvasGroup;
        // Keeps the view invisible during the first delay, since it is already in the scene.
        group.Alpha = 0;
        After(_delayToStartShowAnimation, () => group.TweenFade(1, _showAnimationDuration)
            .OnComplete(() => After(_delayToStartEndAnimation, () => group.TweenFade(0, _endAnimationDuration).OnComplete(Leave))));
    }

    public override void FixedUpdate()
    {
    }

    public override void OnFinish() => Match.View.ShowControls(true);

    private void Leave()
    {
        // Finished closes only the lion's text, so the view has to be destroyed here.
        _holdDeviceLikeThis!.SceneObject.Destroy();
        Finished();
    }
}
