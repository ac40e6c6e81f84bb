using System.Numerics;
using Game.Match.Arena;

namespace Game.Match.Tutorials;

/// <summary>A tip for moments when the player is outside of the closing zone's circle, or close to its edge.</summary>
public sealed partial class KeepAwayRedzoneTutorialContextualTip : BaseTutorialContextualTip
{
    [Dependency] private static partial WayToSafety Safety { get; }

    [Field] private float _distance = 3;

    public override Vector3? Way => HasArrows ? Safety.Find(Player.Transform.Position, RedZoneHolder.GetSafePosition())[0] : null;

    public override bool IsStillTrue => IsAvailable;

    /// <summary>Requires the arrows on the ground, as the text mentions them.</summary>
    protected override bool IsAvailable =>
        RedZoneHolder.IsStarted && HasArrows && RedZoneHolder.GetSafeRadius() <= Vector3.Distance(Player.Transform.Position, RedZoneHolder.GetSafePosition()) + _distance;

    private bool HasArrows => WayToSafety.IsNeeded(Player.Transform.Position, RedZoneHolder.GetSafePosition(), RedZoneHolder.GetSafeRadius());
}
