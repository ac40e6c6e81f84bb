using System.Numerics;
using Game.Match.Arena;

namespace Game.Match.Tutorials;

/// <summary>A tip for moments when the player is outside of the closing zone's circle, or close to its edge.</summary>
public sealed partial class KeepAwayRedzoneTutorialContextualTip : BaseTutorialContextualTip
{
    [Dependency] private static partial WayToSafety Safety { get; }

    /// <summary>
    /// The tip begins a little further out than where the arrows on the ground do, as if the circle were larger by this factor. Otherwise it would
    /// end with the player's next step.
    /// </summary>
    private const float CircleBeforeTip = 1.12f;

    [Field] private float _distance = 3;

    public override bool HasArrows => true;

    public override Vector3? Way => HasArrowsOnGround(1) ? Safety.Find(Player.Transform.Position, RedZoneHolder.GetSafePosition())[0] : null;

    public override bool IsStillTrue => IsNear && HasArrowsOnGround(1);

    protected override bool IsAvailable => IsNear && HasArrowsOnGround(CircleBeforeTip);

    private bool IsNear =>
        RedZoneHolder.IsStarted && RedZoneHolder.GetSafeRadius() <= Vector3.Distance(Player.Transform.Position, RedZoneHolder.GetSafePosition()) + _distance;

    /// <summary>Whether arrows on the ground lead out of the fire. The text mentions them.</summary>
    /// <param name="size">Factor on the radius of the circle.</param>
    private bool HasArrowsOnGround(float size) => WayToSafety.IsNeeded(Player.Transform.Position, RedZoneHolder.GetSafePosition(), RedZoneHolder.GetSafeRadius() * size);
}
