using System.Numerics;

namespace Game.Match.Tutorials;

/// <summary>Helps while the player is outside of the closing zone's circle, or almost.</summary>
public sealed partial class KeepAwayRedzoneTutorialContextualTip : BaseTutorialContextualTip
{
    [Field] private float _distance = 3;

    public override Vector3? Way => RedZoneHolder.GetSafePosition();

    protected override bool IsAvailable =>
        RedZoneHolder.IsStarted && RedZoneHolder.GetSafeRadius() <= Vector3.Distance(Player.Transform.Position, RedZoneHolder.GetSafePosition()) + _distance;
}
