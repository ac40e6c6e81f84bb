using Engine.Network;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Makes its player faster, and invisible except from close by, until they shoot, are hit or the time is up.</summary>
public sealed partial class InvisibilityController : GameNetworkBehaviour, IGameFixedUpdateObserver, IDynamicSkill, IShootable, IHit, IHealth
{
    private const string Special = "Invisibility";
    private const float CooldownPerTick = 1.1f;

    /// <summary>The visibility settings during the invisibility.</summary>
    [Field] private VisibilityConfig _visibilityConfig = null!;

    /// <summary>Whether the special's cooldown depends on the duration of the invisibility.</summary>
    [Field] private bool _applyCooldown = true;

    /// <summary>Seconds until the player has disappeared.</summary>
    [Field] private float _animationCooldownInSeconds = 1;

    /// <summary>Additional speed in world units per second.</summary>
    [Field] private float _speedBoost = 1;

    private VisibilityController _visibility = null!;
    private GameInventoryController _inventory = null!;
    private MovementController _movement = null!;
    private InvisibilityProperties _properties;
    private SpeedShare _speed;
    private Tween _disappearing;
    private int _startedTick;

    [Sync] public partial InvisibilityState State { get; private set; }

    public bool IsInvisible => State != InvisibilityState.NotInvisible;

    /// <summary>Ticks until the invisibility ends. Only valid on the server.</summary>
    public int RemainingTicks => IsInvisible ? _properties.Tick + _properties.TicksDuration - Tick : 0;

    public bool InUse() => IsInvisible;

    /// <summary>On the server, makes the player invisible. Has no effect on an invisible player.</summary>
    public void SetupInvisibility(InvisibilityProperties properties, InvisibilityState state)
    {
        if (IsInvisible)
            return;

        (_properties, _startedTick, State) = (properties, Tick, state);
        _speed.Set(_movement, _speedBoost);
    }

    /// <summary>Makes the player invisible by their special, and notifies the observers of specials.</summary>
    public void PlayInvisibility(InvisibilityProperties properties, SpecialGameInput activeInput)
    {
        if (IsInvisible)
            return;

        SetupInvisibility(properties, InvisibilityState.InvisibleFromActiveSkill);
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(SceneObject, _inventory.GetSkillInSlot(InventorySlotType.Special)!, activeInput);
    }

    /// <summary>On the server, extends the invisibility of an invisible player.</summary>
    public void IncreaseDuration(int ticks) => _properties = _properties with { TicksDuration = _properties.TicksDuration + ticks };

    /// <summary>On the server, ends the invisibility.</summary>
    public void CancelInvisibility()
    {
        if (!IsServer || !IsInvisible)
            return;

        State = InvisibilityState.NotInvisible;
        Hide(false);
        _speed.Set(_movement, 0);
        if (_applyCooldown)
        {
            var shortest = (int)MathF.Round(_properties.InvisibilityMinMillisecondsCooldown * GameConstants.TicksPerSecond / 1000f);
            _inventory.SetSpecialReadyAfter(Math.Max((int)MathF.Round((Tick - _properties.Tick) * CooldownPerTick), shortest));
        }

        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillEnd(SceneObject, _inventory.GetSkillInSlot(InventorySlotType.Special), "");
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || !IsInvisible)
            return;

        if (RemainingTicks <= 0 || !_movement.Exists() || _movement.IsLockedStunOnTick(Tick))
            CancelInvisibility();
        else if (Tick - _startedTick >= ToTicksFromSeconds(_animationCooldownInSeconds))
            Hide(true);
    }

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => CancelInvisibility();

    public void OnReceiveHit(HitData hit) => CancelInvisibility();

    void IHealth.OnFall() => CancelInvisibility();

    protected override void AwakeCallback()
    {
        _visibility = GetComponent<VisibilityController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _movement = GetComponent<MovementController>()!;
    }

    /// <summary>Hides a player who is invisible already when the client receives them, without showing them disappear.</summary>
    protected override void StartClientCallback() => Hide(IsInvisible);

    private void OnStateChanging(InvisibilityState state)
    {
        if (state == State)
            return;

        foreach (var observer in SceneObject.Each<IInvisibilityState>())
            observer.OnChangeInvisibilityState(State, state);

        State = state;
        _disappearing.Kill();
        var shown = new SpecialProperties(Special, Duration: _animationCooldownInSeconds);
        if (state == InvisibilityState.NotInvisible)
        {
            Hide(false);
            SceneObject.StopSpecial(shown);
            return;
        }

        _disappearing = Tween.After(_animationCooldownInSeconds, () => Hide(true)).For(this);
        shown = shown with { Radius = _visibility.GetRawVisibilityRadius(VisibilityType.InvisibilitySpecial) };
        if (state == InvisibilityState.InvisibleFromActiveSkill)
            SceneObject.StartSpecial(shown);
        else
            SceneObject.StartPassive(shown);
    }

    private void Hide(bool isHidden) => _visibility.Hide(_visibilityConfig, isHidden);
}
