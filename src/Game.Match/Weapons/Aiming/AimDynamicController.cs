using Engine.Network;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>
/// Narrows the angle, shrinks the radius or lengthens the range of a skill while its player aims, and fires when the longest aim is over.
/// </summary>
public sealed class AimDynamicController : GameBehaviour, IGameFixedUpdateObserver, IHealth
{
    private const float TicksPerMillisecond = 0.02f;

    /// <summary>Seconds for which the component remains after the aim, so that a late input does not start a new aim.</summary>
    private const float SecondsUntilRemoval = 0.1f;

    /// <summary>Ticks for which the server waits for the shot at the end of the longest aim, before it ends the aim itself.</summary>
    private const int TicksOfGrace = GameConstants.TicksPerSecond;

    private GameInputController _inputController = null!;
    private MovementController _movementController = null!;
    private NetworkConnection? _connection;
    private AimGameInput? _input;
    private float _initialValue;
    private float _finalValue;
    private float _maxTicks;
    private float _maxTimeToAim;
    private bool _infiniteAim;
    private int _initialTick;

    /// <summary>The present angle in degrees, or the range or radius in world units.</summary>
    public float CurrentValue { get; private set; }

    public SkillProfile Profile { get; private set; } = null!;

    public bool MarkedForDestruction { get; private set; }

    public int TickDiff => Tick - _initialTick;

    /// <summary>Whether the player is in water in which the weapon cannot be aimed.</summary>
    private bool IsUnfitPlace =>
        (_movementController.IsSwimming && !Profile.LockOriginImmunities.Contains(LockOrigin.Water))
        || (_movementController.IsUnderWater && !Profile.LockOriginImmunities.Contains(LockOrigin.UnderWater));

    /// <summary>
    /// Whether the client that began the aim is gone, so that none will end it. The player may be back before the server notices the lost
    /// connection. Bots end their aims themselves.
    /// </summary>
    private bool IsAbandoned => !GameCore.IsClient
        && (_inputController.Connection != _connection || (!_inputController.IsConnectionReady && !GetComponent<PlayerBotController>().Exists()));

    /// <param name="inputController">The player's input controller.</param>
    /// <param name="profile">The aimed skill.</param>
    /// <param name="initialTick">The tick at which the aim began.</param>
    /// <param name="timeModifier">The factor for the time that the value takes to change.</param>
    /// <param name="movementController">The player's movement.</param>
    public void Setup(GameInputController inputController, SkillProfile profile, int initialTick, float timeModifier, MovementController movementController)
    {
        (_inputController, _connection) = (inputController, inputController.Connection);
        _movementController = movementController;
        Profile = profile;

        // Corrects for the latency, as the player began to aim before the server received the input.
        var lerp = !GameCore.IsClient && GetComponent<PlayerLatencyController>() is { } latency ? latency.LerpTicks : 0;
        _initialTick = initialTick - lerp / 2;
        var data = profile.SkillData;
        (_initialValue, _finalValue) = profile.SkillAimType switch
        {
            SkillAimType.DynamicAngle => (data.Get<short>(NetworkDataType.Angle), 0),
            SkillAimType.DynamicRange => (data.Get<float>(NetworkDataType.MinValue), data.Get<float>(NetworkDataType.MaxValue)),
            SkillAimType.DynamicRadius => (data.Get<float>(NetworkDataType.Radius), data.Get<float>(NetworkDataType.MinValue)),
            _ => (0f, 0f),
        };
        _maxTicks = data.Get<short>(NetworkDataType.Duration) * timeModifier * TicksPerMillisecond;
        _infiniteAim = data.Get<bool>(NetworkDataType.InfiniteAim);
        _maxTimeToAim = data.Get<short>(NetworkDataType.AimDuration) * TicksPerMillisecond;
        UpdateCurrentValue();
    }

    public void UpdateInput(AimGameInput input) => _input = input;

    public void FixedUpdateLoop()
    {
        if (MarkedForDestruction || _input == null)
            return;

        UpdateCurrentValue();
        if (IsAbandoned)
            Abandon(_input.Value);
        else if (_movementController.IsLockedStunOnTick(Tick) || IsUnfitPlace)
            HideAimAndDestroyController();
        else if (!_infiniteAim && TickDiff > _maxTimeToAim && _inputController.IsLocalPlayer)
            Fire(_input.Value);
        else if (!_infiniteAim && TickDiff > _maxTimeToAim + TicksOfGrace)
            DestroyController();
    }

    public void DestroyController()
    {
        if (MarkedForDestruction)
            return;

        MarkedForDestruction = true;
        CallLater(SecondsUntilRemoval, this.Destroy);
    }

    public void HideAimAndDestroyController()
    {
        if (_input is { } input && _inputController.IsLocalPlayer)
            Hide(input.SlotType, cancelled: true);

        DestroyController();
    }

    void IHealth.OnGround(SceneObject? attacker) => DestroyController();

    private void Fire(AimGameInput input)
    {
        _inputController.AddInput(new ShootGameInput(input.SlotType, Tick, 0, input.AimDir), sendToServer: true, serverValidation: false);
        Hide(input.SlotType, cancelled: false);
        DestroyController();
    }

    /// <summary>Cancels the aim for the absent player, because its locks would hold the animal until the next use of the skill.</summary>
    private void Abandon(AimGameInput input)
    {
        Hide(input.SlotType, cancelled: true);
        DestroyController();
    }

    private void Hide(InventorySlotType slot, bool cancelled) =>
        _inputController.AddInput(new AimHideDynamicGameInput(slot, cancelled, Tick), sendToServer: true, serverValidation: false);

    private void UpdateCurrentValue()
    {
        var share = _maxTicks > 0 ? TickDiff / _maxTicks : 1;
        CurrentValue = Profile.SkillAimType switch
        {
            SkillAimType.DynamicAngle or SkillAimType.DynamicRadius => MathF.Max(_initialValue - _initialValue * share, _finalValue),
            SkillAimType.DynamicRange => MathF.Min(_initialValue + (_finalValue - _initialValue) * share, _finalValue),
            _ => CurrentValue,
        };
        foreach (var modifier in SceneObject.Each<IShootModifier>())
        {
            CurrentValue = modifier.DynamicAimValueModifier(Profile, CurrentValue, _initialValue, _finalValue);

            // A modifier that resets the value also restarts the time of the aim.
            if (CurrentValue == _initialValue)
                _initialTick = Tick;
        }
    }
}
