using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>The wind behind a hippo's bird, which makes the hippo and its team faster.</summary>
[Reusable]
public sealed partial class SpeedFlowPrimalInstinct : PrimalInstinct, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Factor on the time that a bird needs for one point of the trail. After that it counts as resting.</summary>
    private const float RestingTimeFactor = 1.5f;

    [Field] private float _flowLength = 8;
    [Field] private float _flowWidth = 2;
    [Field] private float _durationInSeconds = 2;
    [Field] private float _speedupPercentage = 0.25f;

    /// <summary>Maximum speed bonus from all sources together, as a share of the player's speed.</summary>
    [Field] private float _limitSpeedPercentage = 0.5f;

    private readonly Dictionary<uint, int> _carriedUntil = [];
    private GroundTrail _flow = null!;
    private HitController _hits = null!;
    private int _lastTick;

    public WindConfig Wind => new(_flowWidth, _flowLength);

    /// <summary>True while there is any wind.</summary>
    [Sync] public partial bool IsBlowing { get; private set; }

    public override void Enable()
    {
        base.Enable();
        if (IsServer)
            IsBlowing = true;
    }

    public override void Disable()
    {
        base.Disable();
        if (IsServer)
            IsBlowing = false;
    }

    /// <summary>A bird that has been knocked down does not move and therefore makes no wind.</summary>
    public void FixedUpdateLoop()
    {
        if (!IsServer || !IsEnabled || GetComponent<MovementController>() is not { } movement || !Blow(movement.Speed))
            return;

        var owner = GetComponent<PlayerController>()!.ParentNetId;
        _hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        foreach (var place in _flow)
        {
            var count = _hits.CheckHitColliders(_flowWidth / 2, owner, Tick, 0, reduceHitRadiusOnObstacle: false, place, isIncludeAllies: true);
            for (var i = 0; i < count; i++)
                Carry(_hits.HittingInfo[i].HitCollider.SceneObject, owner);
        }
    }

    protected override void AwakeCallback()
    {
        _hits = GetComponent<HitController>()!;
        _flow = new GroundTrail(_flowWidth, (int)MathF.Ceiling(_flowLength / _flowWidth));
    }

    /// <summary>Extends the wind behind the bird, and lets it end behind a bird that rests.</summary>
    /// <returns>True if the wind has changed and there is any.</returns>
    private bool Blow(float speed)
    {
        if (_flow.Follow(Transform.Position))
            _lastTick = Tick;
        else if (Tick - _lastTick <= RestingTimeFactor * GameConstants.TicksPerSecond * _flowWidth / MathF.Max(speed, 0.1f))
            return false;
        else
            _flow.Shorten();

        return !_flow.IsEmpty;
    }

    private void Carry(SceneObject target, uint owner)
    {
        if (target.GetComponent<MovementController>() is not { } movement
            || Tick < _carriedUntil.GetValueOrDefault(movement.NetId)
            || (movement.NetId != owner && !Core.RefereeHolder.IsSameTeam(movement.NetId, owner, strongOnly: false)))
            return;

        var room = (_limitSpeedPercentage - movement.AdditionalSpeedPercentage) * movement.RawSpeed - movement.AdditionalSpeed;
        if (room <= 0)
            return;

        var ticks = ToTicksFromSeconds(_durationInSeconds);
        _carriedUntil[movement.NetId] = Tick + ticks;
        movement.AddTemporarySpeedModifier(MathF.Min(movement.RawSpeed * _speedupPercentage, room), ticks, SpeedModifierOrigin.Default);
        if (target.GetComponent<StatusSystem>() is not { } signs)
            return;

        signs.TriggerStartEffect(EffectType.PrimalSpeed);
        Tween.After(_durationInSeconds, () => signs.TriggerStopEffect(EffectType.PrimalSpeed)).For(signs);
    }
}
