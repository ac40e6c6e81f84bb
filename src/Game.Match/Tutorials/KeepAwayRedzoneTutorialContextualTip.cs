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

    /// <summary>World units that the player has to move away before the tip ends. Otherwise it would flash up with each step across the edge.</summary>
    private const float DistanceToEnd = 2;

    [Field] private float _distance = 3;

    public override bool HasArrows => true;

    public override Vector3? Way => HasArrowsOnGround(1) ? Safety.Find(Player.Transform.Position, RedZoneHolder.GetSafePosition())[0] : null;

    public override bool IsStillTrue => IsNear(_distance + DistanceToEnd) && HasArrowsOnGround(1);

    protected override bool IsAvailable => IsNear(_distance) && HasArrowsOnGround(CircleBeforeTip);

    /// <param name="distance">The distance from the fire, in world units.</param>
    private bool IsNear(float distance) =>
        RedZoneHolder.IsStarted && RedZoneHolder.GetSafeRadius() <= Vector3.Distance(Player.Transform.Position, RedZoneHolder.GetSafePosition()) + distance;

    /// <summary>Whether arrows on the ground lead out of the fire. The text mentions them.</summary>
    /// <param name="size">Factor on the radius of the circle.</param>
    private bool HasArrowsOnGround(float size) => WayToSafety.IsNeeded(Player.Transform.Position, RedZoneHolder.GetSafePosition(), RedZoneHolder.GetSafeRadius() * size);
}
