using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the hippo see players in bushes nearby, farther with its birds, and always the player on whom they sit.</summary>
public sealed partial class HippoVisibilityChecker() : BushSightChecker(VisibilityType.HippoSpecial, VisibilitySpecial.Hippo)
{
    private OxPeckerCommandController _birds = null!;

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _birds = GetComponent<OxPeckerCommandController>()!;
    }

    protected override bool IsInsideRange(VisibilityController other) => _birds.IsTargeted(other.NetId) || base.IsInsideRange(other);
}
