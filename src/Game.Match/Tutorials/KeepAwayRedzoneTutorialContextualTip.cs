using System.Numerics;
using Game.Match.Arena;

namespace Game.Match.Tutorials;

/// <summary>Helps while the player is outside of the closing zone's circle, or almost.</summary>
public sealed partial class KeepAwayRedzoneTutorialContextualTip : BaseTutorialContextualTip
{
    [Dependency] private static partial WayToSafety Safety { get; }

    [Field] private float _distance = 3;

    public override Vector3? Way => HasArrows ? Safety.Find(Player.Transform.Position, RedZoneHolder.GetSafePosition())[0] : null;

    public override bool IsStillTrue => IsAvailable;

    /// <summary>It speaks of the arrows on the ground.</summary>
    protected override bool IsAvailable =>
        RedZoneHolder.IsStarted && HasArrows && RedZoneHolder.GetSafeRadius() <= Vector3.Distance(Player.Transform.Position, RedZoneHolder.GetSafePosition()) + _distance;

    private bool HasArrows => WayToSafety.IsNeeded(Player.Transform.Position, RedZoneHolder.GetSafePosition(), RedZoneHolder.GetSafeRadius());
}
