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

/// <summary>Leads the hippo's flock: at home it heals the hippo and looks out for it, elsewhere it heals friends and pecks enemies.</summary>
public sealed partial class OxPeckerCommandController : MinionCommandController, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    private const float SeatDistance = 0.95f;

    [Field] private TargetFinderAction _targetFinder = null!;

    /// <summary>How far the hippo sees in the bushes without the flock, and with it.</summary>
    [Field] private float _normalGrassRadius = 4;

    [Field] private float _specialGrassRadius = 11;

    private HealthController _owner = null!;
    private VisibilityController _visibility = null!;
    private HealthController? _target;
    private PlayerController? _marked;
    private EffectType _mark;
    private Vector3 _place;
    private float _radius;

    /// <summary>From here an oxpecker reaches its target.</summary>
    [Field] public float MinMinionAttackRange { get; private set; } = 2.5f;

    [Field] public int HealAmount { get; private set; } = 60;

    /// <summary>Seconds between two heals of one oxpecker.</summary>
    [Field] public float HealWaitTime { get; private set; } = 1.5f;

    [Field] public float AttackWaitTime { get; private set; } = 0.9f;

    /// <summary>For so many seconds the flock looks around where there was nobody.</summary>
    [Field] public float MaxPatrolTime { get; private set; } = 5;

    /// <summary>On whom the flock sits; 0 while it circles over a place.</summary>
    [Sync] public partial uint TargetNetId { get; private set; }

    /// <summary>What the flock does there, for all to see.</summary>
    [Sync] public partial BotPlayMode Mode { get; private set; }

    public bool IsHome => TargetNetId == NetId;

    /// <summary>The flock minds someone else than the hippo.</summary>
    public bool IsOut => TargetNetId != 0 && !IsHome && MinionsNetIdList.Count > 0;

    /// <summary>Whether the flock sits on someone else.</summary>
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

    /// <summary>Whom the flock could mind where it was sent.</summary>
    public HealthController? FindTarget()
    {
        var found = _targetFinder.CheckForAvailableTargets(NetId, _place, _radius, out _, out _, isBotAttacker: true);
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

    /// <summary>Calls the flock home.</summary>
    public void CallBack() => Return();

    /// <summary>The place of one of the flock around its target, so that they do not sit on each other.</summary>
    public Vector3 SeatOf(OxPeckerBotController mind)
    {
        var index = 0;
        while (index < Minds.Count && Minds[index] != mind)
            index++;

        return Vector3.Transform(new Vector3(0, 0, SeatDistance), Rotation.Yaw(index * 360f / Math.Max(1, Minds.Count)));
    }

    /// <summary>Whether somebody is to be healed instead of hurt.</summary>
    public bool IsFriend(HealthController target) =>
        target == _owner || (target.IsPlayer && Core.RefereeHolder.IsSameTeam(target.NetId, NetId, strongOnly: false));

    /// <summary>One of the flock does something else than before.</summary>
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

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _owner = GetComponent<HealthController>()!;
        _visibility = GetComponent<VisibilityController>()!;
    }

    protected override void OnDestroy()
    {
        if (IsServer)
            Mark(null);

        base.OnDestroy();
    }

    protected override void Instruct(MinionBotController mind)
    {
        if (_target.Exists())
            SendTo(_target);
        else
            Return();
    }

    protected override void Return() => SendTo(_owner);

    /// <summary>Shows everybody on whom the flock sits.</summary>
    private void Mark(PlayerController? target)
    {
        if (target == _marked)
            return;

        if (_marked.Exists())
            _marked.NotifyEffect(_mark, 0, shouldStop: true);

        _marked = target;
        if (!target.Exists())
            return;

        _mark = IsFriend(_target!) ? EffectType.TargetedAlly : EffectType.TargetedEnemy;
        target.NotifyEffect(_mark, 0, shouldStop: false);
    }

    /// <summary>The birds call out who sneaks up, as long as they sit on the hippo.</summary>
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
