/*
 * Offers its tip while a guard is both within range of the player and inside the main camera's
 * view.
 */
using Game.Match.Cameras;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Tutorials;

/// <summary>A tip for moments when the player sees a guard nearby.</summary>
public sealed partial class GuardsCloserTutorialContextualTip : BaseTutorialContextualTip
{
    [Field] private float _distance = 20;

    /// <summary>
    /// Stays false without a visibility controller or a main camera. Bots and players who aren't
    /// guards never reach the camera check.
    /// </summary>
    protected override bool IsAvailable =>
        Player.GetComponent<VisibilityController>() is { } viewer && GameplayCameraController.Main is var camera && camera.Exists()
        && GameplayHelper.GetVisibleObjectsInRange(viewer, _distance, GameplayHelper.PlayerMask)
            .Exists(seen => seen.GetComponent<PlayerController>() is { IsGuard: true } && camera.IsInView(seen.Transform.Position));
}
