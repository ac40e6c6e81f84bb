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

/// <summary>Lets the tiger run faster for a while, the more so as its skill and a curve say.</summary>
public sealed partial class SpeedBoostNetworkController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private const string Special = "SpeedBoost";
    private const int MostChanges = 6;

    /// <summary>From the start to the end: how much of the way from the least to the most that is added.</summary>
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

    /// <summary>On the server, starts, or starts anew.</summary>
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

    /// <summary>On the server, lets the boost last longer.</summary>
    /// <param name="extension">Ticks.</param>
    public void ExtendBoostDuration(float extension)
    {
        if (ServerOnly())
            _durationInTicks += extension;
    }

    /// <summary>Whoever lies on the ground keeps what is left of it.</summary>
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

    [ClientCall] private partial void RpcStartSpecialAnimation();

    [ClientCall] private partial void RpcUpdateSpecialAnimation(float speedPercent);

    [ClientCall] private partial void RpcStopSpecialAnimation();

    private void OnRpcStartSpecialAnimation() => Show(speed: 1);

    private void OnRpcUpdateSpecialAnimation(float speedPercent) => Show(speedPercent);

    private void OnRpcStopSpecialAnimation() => SceneObject.StopSpecial(new SpecialProperties(Special));

    /// <param name="speed">1 is the usual one.</param>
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
