using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Marks an enemy as prey once the eagle has kept them in view for some time, until the prey dies or escapes.</summary>
public sealed partial class KillHunterController : GameNetworkBehaviour, IGameFixedUpdateObserver, IUnspawnObserver
{
    [Dependency] private static partial GameCore Core { get; }

    [Field] private float _range = 11;
    [Field] private float _rangeToLoseTarget = 17;

    /// <summary>Angle of the eagle's field of view in degrees.</summary>
    [Field] private float _angle = 70;

    [Field] private float _lookTargetDelaySeconds = 1.5f;

    /// <summary>Additional damage to the prey, as a share.</summary>
    [Field] private float _damagePercentage = 0.15f;

    private readonly Collider[] _colliders = new Collider[20];
    private HealthController _health = null!;
    private VisibilityController _visibility = null!;
    private HealthController? _candidate;
    private KillTargetController? _mark;
    private int _markTick;

    private Vector2 Ahead => new(Transform.Forward.X, Transform.Forward.Z);

    public void FixedUpdateLoop()
    {
        if (!IsServer || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        if (_health.IsDead())
            Forget();
        else if (_mark.Exists())
            Follow();
        else if (!_candidate.Exists() || _candidate.IsDead())
            Search();
        else if (Tick >= _markTick)
            Mark(_candidate);
        else if (!IsInView(_candidate))
            _candidate = null;
    }

    void IUnspawnObserver.OnUnspawn() => Forget();

    protected override void AwakeCallback()
    {
        _health = GetComponent<HealthController>()!;
        _visibility = GetComponent<VisibilityController>()!;
    }

    private void Follow()
    {
        if (!_candidate.Exists() || _candidate.IsDead() || IsFriend(_candidate)
            || Vector3.DistanceSquared(_candidate.Transform.Position, Transform.Position) > _rangeToLoseTarget * _rangeToLoseTarget)
            Forget();
    }

    private void Search()
    {
        _candidate = null;
        var count = GameplayHelper.PlayersInAngle(SceneObject, Ahead, _range, _angle, Tick, GameplayHelper.PlayerDamageMask, _colliders);
        foreach (var collider in _colliders.AsSpan(0, count))
        {
            if (collider.GetComponent<PlayerController>() is { IsChild: false } && collider.GetComponent<HealthController>() is { } prey && !prey.IsDead()
                && !IsFriend(prey) && IsInView(prey) && (!_candidate.Exists() || DistanceTo(prey) < DistanceTo(_candidate)))
                _candidate = prey;
        }

        Array.Clear(_colliders);
        _markTick = Tick + ToTicksFromSeconds(_lookTargetDelaySeconds);
    }

    private void Mark(HealthController prey)
    {
        _mark = Core.SceneObjectFactory.Instantiate<KillTargetController>(prey.Transform.Position, Quaternion.Identity);
        _mark.Setup(new KillTargetProperties(NetId, prey.NetId, _damagePercentage));
        ServerSpawnController.SpawnObject(_mark.SceneObject);
    }

    private void Forget()
    {
        if (_mark.Exists())
            _mark.Remove();

        (_mark, _candidate) = (null, null);
    }

    private bool IsInView(HealthController prey)
    {
        var way = prey.Transform.Position - Transform.Position;
        return GameplayHelper.AngleBetween(Ahead, new Vector2(way.X, way.Z)) <= _angle / 2
            && prey.GetComponent<VisibilityController>() is { } visibility && visibility.IsVisibleBy(_visibility) != VisibilityStatus.Invisible;
    }

    private bool IsFriend(HealthController prey) => Core.RefereeHolder.IsSameTeam(prey.NetId, NetId, strongOnly: false);

    private float DistanceTo(HealthController prey) => Vector3.DistanceSquared(prey.Transform.Position, Transform.Position);
}
