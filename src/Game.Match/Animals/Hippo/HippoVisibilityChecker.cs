using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the hippo see into the bushes as far as its birds call, and always on whom they sit.</summary>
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
