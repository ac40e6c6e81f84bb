/*
 * Does its work in Prepare, which the ruler calls for its steps during Setup, so the controls are
 * hidden before the first step starts. The step's own turn only finishes it in FixedUpdate.
 */
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Hides the controls that a new player does not need yet.</summary>
public sealed partial class OnboardingPrepareGameplayViewStep : OnboardingTutorialStep
{
    public override void Prepare(GameplayView view)
    {
        view.Feed.DisableTextScroller = true;
        foreach (var control in (ReadOnlySpan<SceneObject>)[view.HealButton, view.FirstConsumableButton, view.SecondConsumableButton, view.StickerJoystick, view.MiniMapContainer, view.ScrollerView])
            control.SetActive(false);

        view.TopBar.DisableBar(force: false);
        view.Announcements.Disable();
    }

    public override void FixedUpdate() => Finished();
}
