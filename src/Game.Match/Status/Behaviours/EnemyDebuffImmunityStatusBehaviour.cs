using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>Blocks statuses that enemies apply. Those from the carrier's own team are not affected.</summary>
public sealed partial class EnemyDebuffImmunityStatusBehaviour : TimedStatusBehaviour
{
    [Dependency] private partial GameCore Core { get; }

    public override bool ShouldPreventApply(uint source, uint target) =>
        !Core.RefereeHolder.IsSameTeam(source, target, strongOnly: false);
}
