/*
 * Answers sight queries for the rat by asking its minions in turn, using the list that
 * RatCommandController holds. CanSee returns the status from the first minion that sees the other
 * object, or null if none does, while IsSeenBy has no answer of its own.
 */
using Game.Match.Network;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the rat see everything that its minions see.</summary>
public sealed partial class RatVisibilityChecker : VisibilityChecker
{
    private RatCommandController _rats = null!;

    public override VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        return null;
    }

    public override VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        foreach (var netId in _rats.MinionsNetIdList)
        {
            var rat = GameNetworkHelper.GetObjectFromNetIdValue<VisibilityController>(netId);
            // Skips minions that do not exist on this machine, and the minion that is itself being
            // looked at.
            if (!rat.Exists() || other == rat)
                continue;

            var status = other.IsVisibleBy(rat);
            if (status is not (VisibilityStatus.Visible or VisibilityStatus.PartiallyVisible))
                continue;

            if (other.HasType(VisibilityType.Grass) || other.HasType(VisibilityType.House) || other.HasType(VisibilityType.Barrel) || other.HasType(VisibilityType.InvisibilitySpecial))
                special = VisibilitySpecial.Generic;

            // The order of the list matters: a partial view from an earlier minion wins over a
            // full view from a later one.
            return status;
        }

        return null;
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _rats = GetComponent<RatCommandController>()!;
    }
}
