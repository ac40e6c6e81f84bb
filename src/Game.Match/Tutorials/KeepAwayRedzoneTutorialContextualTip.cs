using System.Numerics;
using Game.Match.Arena;

namespace Game.Match.Tutorials;

/// <summary>Helps while the player is outside of the closing zone's circle, or almost.</summary>
public sealed partial class KeepAwayRedzoneTutorialContextualTip : BaseTutorialContextualTip
{
    [Dependency] private static partial WayToSafety Safety { get; }

    [Field] private float _distance = 3;

    public override Vector3? Way
    {
        get
        {
            var (place, center) = (Player.Transform.Position, RedZoneHolder.GetSafePosition());
            return WayToSafety.IsNeeded(place, center, RedZoneHolder.GetSafeRadius()) ? Safety.Find(place, center)[0] : null;
        }
    }

    protected override bool IsAvailable =>
        RedZoneHolder.IsStarted && RedZoneHolder.GetSafeRadius() <= Vector3.Distance(Player.Transform.Position, RedZoneHolder.GetSafePosition()) + _distance;
}
