/*
 * Adds a visibility rule to a crate: its owner and the owner's team get Visible, and for others it
 * returns null instead of a status.
 */
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Arena;

/// <summary>Lets the player who placed a crate in a bush see it, and this player's team.</summary>
[Reusable]
public sealed partial class CrateOwnerChecker : VisibilityChecker
{
    [Dependency] private partial GameCore Core { get; }

    private DestructibleBoxController _crate = null!;

    public override VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        // An owner id of 0 means that no player placed the crate, so the team check is skipped and
        // the result is null.
        return _crate.OwnerNetworkId is not 0 and var owner && (owner == other.NetId || Core.RefereeHolder.IsSameTeam(other.NetId, owner, strongOnly: false))
            ? VisibilityStatus.Visible
            : null;
    }

    public override VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        return null;
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        // The crate must be on the same object, because IsSeenBy reads its owner without a check.
        _crate = GetComponent<DestructibleBoxController>()!;
    }
}
