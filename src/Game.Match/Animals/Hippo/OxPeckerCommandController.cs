using System.Numerics;
using Engine.Network;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>
/// Commands the hippo's birds. On the hippo they heal it and watch the surroundings; elsewhere they heal allies and attack enemies.
/// </summary>
public sealed partial class OxPeckerCommandController : MinionCommandController, IGameFixedUpdateObserver, IUnspawnObserver
{
    [Dependency] private static partial GameCore Core { get; }

    private const float SeatDistance = 0.95f;

    /// <summary>Distance within which the hippo sees into bushes, without its birds and with them, in world units.</summary>
    [Field] private float _normalGrassRadius = 4;

    [Field] private float _specialGrassRadius = 11;

    private HealthController _owner = null!;
    private VisibilityController _visibility = null!;
    private HealthController? _target;
    private PlayerController? _marked;
    private EffectType _mark;
    private Vector3 _place;
    private float _radius;

    /// <summary>Distance from which a bird reaches its target, in world units.</summary>
    [Field] public float MinMinionAttackRange { get; private set; } = 2.5f;

    [Field] public int HealAmount { get; private set; } = 60;

    /// <summary>Seconds between two healings by one bird.</summary>
    [Field] public float HealWaitTime { get; private set; } = 1.5f;

    [Field] public float AttackWaitTime { get; private set; } = 0.9f;

    /// <summary>Seconds for which the birds search a place without a target.</summary>
    [Field] public float MaxPatrolTime { get; private set; } = 5;

    /// <summary>Network id of the player on whom the birds sit; 0 while they circle over a place.</summary>
    [Sync] public partial uint TargetNetId { get; private set; }

    /// <summary>Present task of the birds, synchronised for display.</summary>
    [Sync] public partial BotPlayMode Mode { get; private set; }

    public bool IsHome => TargetNetId == NetId;

    /// <summary>True while the birds are not on the hippo.</summary>
    public bool IsOut => TargetNetId != 0 && !IsHome && MinionsNetIdList.Count > 0;

    /// <summary>True if the birds sit on this player, other than the hippo.</summary>
    public bool IsTargeted(uint otherNetId) => TargetNetId == otherNetId && IsOut;

    public override void SetAttackMode(Vector3 position, float radius)
    {
        (_place, _radius) = (position, radius);
        if (FindTarget() is var found && found.Exists())
        {
            SendTo(found);
            return;
        }

        Watch(null);
        (_target, TargetNetId) = (null, 0);
        foreach (var mind in Minds)
            ((OxPeckerBotController)mind).SetTarget(position);
    }

    /// <summary>Finds a target near the place to which the birds were sent.</summary>
    public HealthController? FindTarget()
    {
        var found = TargetFinder.CheckForAvailableTargets(NetId, _place, _radius, out _, out _, isBotAttacker: true);
        return found.Exists() ? found.GetComponent<HealthController>() : null;
    }

    public void SendTo(HealthController target)
    {
        Watch(target == _owner ? null : target);
        _target = target;
        TargetNetId = target.NetId;
        foreach (var mind in Minds)
            ((OxPeckerBotController)mind).SetTarget(target);
    }

    /// <summary>Calls the birds back to the hippo.</summary>
    public void CallBack() => Return();

    /// <summary>Returns the offset of a bird from the target, so that the birds do not overlap.</summary>
    public Vector3 SeatOf(OxPeckerBotController mind)
    {
        var index = 0;
        while (index < Minds.Count && Minds[index] != mind)
            index++;

        return Vector3.Transform(new Vector3(0, 0, SeatDistance), Rotation.Yaw(index * 360f / Math.Max(1, Minds.Count)));
    }

    /// <summary>True if the birds should heal this player instead of hurting them.</summary>
    public bool IsFriend(HealthController target) =>
        target == _owner || (target.IsPlayer && Core.RefereeHolder.IsSameTeam(target.NetId, NetId, strongOnly: false));

    /// <summary>Called when a bird changes its task.</summary>
    public void ShowMode(BotPlayMode mode) => Mode = mode;

    public void FixedUpdateLoop()
    {
        RefreshSight();
        if (!IsServer)
            return;

        var hasFlock = MinionsNetIdList.Count > 0;
        Mark(hasFlock && _target.Exists() && _target != _owner ? _target.PlayerController : null);
        if (!hasFlock)
            return;

        if (_target.Exists())
            _place = _target.Transform.Position;

        if ((TargetNetId != 0 && !_target.Exists()) || Vector3.Distance(_place, Transform.Position) > Leash)
            Return();
    }

    void IUnspawnObserver.OnUnspawn() => Mark(null);

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _owner = GetComponent<HealthController>()!;
        _visibility = GetComponent<VisibilityController>()!;
    }

    protected override void Instruct(MinionBotController mind)
    {
        if (_target.Exists())
            SendTo(_target);
        else
            Return();
    }

    protected override void Return() => SendTo(_owner);

    /// <summary>Marks the player on whom the birds sit, for all clients.</summary>
    private void Mark(PlayerController? target)
    {
        if (target == _marked)
            return;

        if (_marked.Exists())
            _marked.NotifyEffect(_mark, 0, shouldStop: true, lasts: true);

        _marked = target;
        if (!target.Exists())
            return;

        _mark = IsFriend(_target!) ? EffectType.TargetedAlly : EffectType.TargetedEnemy;
        target.NotifyEffect(_mark, 0, shouldStop: false, lasts: true);
    }

    /// <summary>Extends the hippo's view into bushes while the birds sit on it.</summary>
    private void RefreshSight()
    {
        var hasLookout = IsHome && MinionsNetIdList.Count > 0;
        var radius = hasLookout ? _specialGrassRadius : _normalGrassRadius;
        if (_visibility.GetRawVisibilityRadius(VisibilityType.HippoSpecial) != radius)
            _visibility.InsertOrUpdateRadiusOfType(VisibilityType.HippoSpecial, radius);

        if (GetComponent<GrassRingController>() is { } ring)
            ring.AlwaysShown = hasLookout ? VisibilityType.HippoSpecial : VisibilityType.None;
    }
}
