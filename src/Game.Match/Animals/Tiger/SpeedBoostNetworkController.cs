using Engine.Network;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Special of the tiger: it runs faster for a while, with a speed that changes over that time.</summary>
public sealed partial class SpeedBoostNetworkController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private const string Special = "SpeedBoost";
    private const int MostChanges = 6;

    /// <summary>Extra speed between the least (0) and the greatest (1), over the share of the boost that has passed.</summary>
    [Field] private AnimationCurve _speedChangeCurve = null!;

    private GameInventoryController _inventory = null!;
    private HealthController _health = null!;
    private MovementController _movement = null!;
    private IActiveSkillProgress[] _observers = [];
    private SpeedShare _speed;
    private float _minAddedSpeed;
    private float _maxAddedSpeed;
    private float _durationInTicks;
    private int _startedTick;
    private int _changes;
    private bool _isBoosted;

    private SkillProfile Skill => _inventory.GetSkillInSlot(InventorySlotType.Special)!;

    /// <summary>On the server, starts the boost, or starts it again from the beginning.</summary>
    public void StartSpeedBoost()
    {
        if (!ServerOnly() || _health.IsDead())
            return;

        var skill = Skill;
        foreach (var observer in _observers)
            observer.SkillStarted(SceneObject, skill, null);

        _minAddedSpeed = skill.SkillData.Get<float>(NetworkDataType.MinValue);
        _maxAddedSpeed = skill.SkillData.Get<float>(NetworkDataType.MaxValue);
        _durationInTicks = ToTicks(skill.SkillData.Get<short>(NetworkDataType.Duration));
        (_changes, _isBoosted, _startedTick) = (0, true, Tick);
        RpcStartSpecialAnimation();
    }

    /// <summary>On the server, extends the boost.</summary>
    /// <param name="extension">Ticks by which the boost lasts longer.</param>
    public void ExtendBoostDuration(float extension)
    {
        if (ServerOnly())
            _durationInTicks += extension;
    }

    /// <summary>Updates the boost on the server. It does not end while the player is knocked down.</summary>
    public void FixedUpdateLoop()
    {
        if (!IsServer || !_isBoosted || _health.IsDead() || !_movement.Exists())
            return;

        if (_durationInTicks + _startedTick - Tick > 0)
            UpdateSpeed();
        else
            EndSkill();
    }

    protected override void AwakeCallback()
    {
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>()!;
        _movement = GetComponent<MovementController>()!;
        _observers = GetComponents<IActiveSkillProgress>();
    }

    [ClientCall(LastsUntil = nameof(RpcStopSpecialAnimation))] private partial void RpcStartSpecialAnimation();

    [ClientCall(LastsUntil = nameof(RpcStopSpecialAnimation))] private partial void RpcUpdateSpecialAnimation(float speedPercent);

    [ClientCall] private partial void RpcStopSpecialAnimation();

    private void OnRpcStartSpecialAnimation() => Show(speed: 1);

    private void OnRpcUpdateSpecialAnimation(float speedPercent) => Show(speedPercent);

    private void OnRpcStopSpecialAnimation() => SceneObject.StopSpecial(new SpecialProperties(Special));

    /// <param name="speed">Speed as a multiple of the usual one.</param>
    private void Show(float speed) => SceneObject.StartSpecial(new SpecialProperties(Special, Duration: speed, Range: 1));

    private void EndSkill()
    {
        if (!_isBoosted)
            return;

        _isBoosted = false;
        foreach (var observer in _observers)
            observer.SkillEnd(SceneObject, Skill, "");

        _speed.Set(_movement, 0);
        RpcStopSpecialAnimation();
    }

    private void UpdateSpeed()
    {
        var progress = Math.Clamp((Tick - _startedTick) / _durationInTicks, 0, 1);
        if (!_speed.Set(_movement, float.Lerp(_minAddedSpeed, _maxAddedSpeed, _speedChangeCurve.Evaluate(progress))))
            return;

        if (_changes++ >= MostChanges)
            Log.Error("The movement speed changed too many times, it may cause bad network performance");

        RpcUpdateSpecialAnimation(_movement.Speed / _movement.RawSpeed);
    }
}
