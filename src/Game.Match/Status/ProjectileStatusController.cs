using Game.Match.Health;
using Game.Match.Network;
using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>Applies the statuses of an attacker's skills to the players whom they hit.</summary>
/// <remarks>The attacker's component stores the statuses, and the victim's component applies them.</remarks>
[Reusable]
public sealed partial class ProjectileStatusController : GameNetworkBehaviour, IHit
{
    private List<ProjectileStatusParameters>? _statusList;
    private StatusSystem? _statusSystem;

    /// <summary>The statuses that the player's hits apply; null on clients.</summary>
    public IReadOnlyList<ProjectileStatusParameters>? GetStatusList() => IsServer ? _statusList : null;

    public void AddStatus(ProjectileStatusParameters status)
    {
        if (IsServer)
            _statusList?.Add(status);
    }

    public void RemoveStatus(ProjectileStatusParameters status)
    {
        if (IsServer)
            _statusList?.Remove(status);
    }

    public void OnReceiveHit(HitData hit)
    {
        if (!IsServer
            || !_statusSystem.Exists()
            || GameNetworkHelper.GetObjectFromNetIdValue<ProjectileStatusController>(hit.AttackerId) is not { _statusList: { } statuses })
            return;

        foreach (var status in statuses)
        {
            if (status.AffectedSkills.Contains(hit.SkillCategory))
                _statusSystem.Apply(status.Behaviour, status.Duration, status.Source, status.Attributes, status.EffectType);
        }
    }

    protected override void AwakeCallback() => _statusSystem = GetComponent<StatusSystem>();

    protected override void StartServerCallback() => _statusList = [];
}
