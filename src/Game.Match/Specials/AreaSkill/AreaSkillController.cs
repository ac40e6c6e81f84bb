using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Physics;

namespace Game.Match.Specials;

/// <summary>An area that a special opens for a while. It notifies the special of objects that enter, stay or leave.</summary>
/// <remarks>The special decides on the effects, and adds affected objects to <see cref="CollidersAffectedByArea"/>.</remarks>
public partial class AreaSkillController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>The mask for all layers of players.</summary>
    private const int AnyPlayer = -1;

    [Field] private AreaSkillProperties _areaSkillProperties = null!;

    private readonly SphereOverlapper _sphereOverlapper = new();
    private readonly Dictionary<Collider, AffectedPlayer> _collidersAffectedByArea = [];
    private SpecialProperties _specialProperties;
    private ISpecial[]? _specials;
    private Vector3 _position;
    private float _radius;
    private int _mask;
    private int _startTick;
    private int _durationInTicks;
    private int _travelTimeInTicks;
    private int _delayCheckInTicks;
    private int _nextCheckAtTick = -1;
    private bool _isSkillStarted;
    private bool _isAreaActive;

    /// <summary>Raised when an object that is not affected yet is inside.</summary>
    public event Action<Collider>? OnApplySkill;

    /// <summary>Raised at each further check while the object is inside.</summary>
    public event Action<Collider>? OnStaySkill;

    /// <summary>Raised when an affected object has left.</summary>
    public event Action<Collider>? OnExitAreaSkill;

    /// <summary>Raised when the area closes; true if its player was knocked down or died.</summary>
    public event Action<bool>? OnStopAreaSkill;

    /// <summary>An additional condition for objects to count as inside.</summary>
    public Func<Collider, bool>? OnAreaSkillFilter { get; set; }

    /// <summary>The affected objects. The special adds them, and the area removes those that leave.</summary>
    public Dictionary<Collider, AffectedPlayer> CollidersAffectedByArea => _collidersAffectedByArea;

    /// <summary>Prepares the area. Called once on the server, when the special starts.</summary>
    public void InitAuraSkillController()
    {
        if (!ServerOnly())
            return;

        _sphereOverlapper.OnFilter += OnFilter;
        _sphereOverlapper.OnEnter += OnEnter;
        _sphereOverlapper.OnStay += OnStay;
        _sphereOverlapper.OnExit += OnExit;
    }

    /// <summary>On the server, opens the area, or moves an open one.</summary>
    /// <param name="specialProperties">The position, radius, delay and duration of the area.</param>
    /// <param name="delayCheckInTicks">Ticks between two checks, in addition to the usual two.</param>
    /// <param name="mask">The layers to check; -1 for players.</param>
    public void StartAreaSkill(SpecialProperties specialProperties, int delayCheckInTicks, int mask)
    {
        if (!ServerOnly())
            return;

        _sphereOverlapper.Clear();
        _collidersAffectedByArea.Clear();
        _specialProperties = specialProperties;
        (_position, _radius) = (specialProperties.Position, specialProperties.Radius);
        _durationInTicks = TicksOf(specialProperties.Duration);
        _travelTimeInTicks = TicksOf(specialProperties.TravelTime);
        _delayCheckInTicks = delayCheckInTicks;
        _startTick = Tick;
        _mask = mask == AnyPlayer ? GameplayHelper.PlayerMask : mask;
        _isSkillStarted = true;
        RpcExecuteSkill(specialProperties, _startTick);
    }

    /// <summary>On the server, closes the area. An area that is still delayed will open nevertheless.</summary>
    public virtual void StopAreaSkill(bool isDeadOrKnockOut)
    {
        if (!ServerOnly() || !_isAreaActive || !_isSkillStarted)
            return;

        _isAreaActive = false;
        _isSkillStarted = false;
        OnStopAreaSkill?.Invoke(isDeadOrKnockOut);
        RpcStopSkill(_specialProperties);
    }

    /// <summary>On the server, the objects that were inside at the last check.</summary>
    public IReadOnlyList<Collider>? GetCurrentCollidersInArea() => ServerOnly() ? _sphereOverlapper.GetStaying : null;

    public void FixedUpdateLoop()
    {
        if (!IsServer || !_isSkillStarted || Tick - _nextCheckAtTick - _delayCheckInTicks < 1)
            return;

        _nextCheckAtTick = Tick + 1;
        var opensAt = _startTick + _travelTimeInTicks;
        if (!_isAreaActive)
            _isAreaActive = Tick >= opensAt;
        else if (Tick >= opensAt + _durationInTicks)
            StopAreaSkill(isDeadOrKnockOut: false);
        else
            CheckPlayersInsideArea();
    }

    /// <summary>On the server, checks now which objects are inside.</summary>
    public virtual void CheckPlayersInsideArea()
    {
        if (ServerOnly())
            _sphereOverlapper.Check(_position, _radius, _mask);
    }

    public virtual void OnFall()
    {
        var ends = GetComponent<HealthController>() is { IsOnGround: true } ? _areaSkillProperties.StopWhenKnockout : _areaSkillProperties.StopWhenDie;
        if (IsServer && ends)
            StopAreaSkill(isDeadOrKnockOut: true);
    }

    protected virtual bool OnFilter(Collider collider)
    {
        if (!ServerOnly())
            return false;

        var player = _collidersAffectedByArea.TryGetValue(collider, out var affected) && affected.PlayerController.Exists()
            ? affected.PlayerController
            : collider.GetComponent<PlayerController>();
        return (player.Exists() ? Accepts(player) : Accepts(collider))
            && _areaSkillProperties.AllowsImmunityOf(collider.SceneObject)
            && (OnAreaSkillFilter?.Invoke(collider) ?? true);
    }

    private bool Accepts(PlayerController player)
    {
        var owner = _specialProperties.PlayerNetId;
        var isAlly = player.NetId == owner || Core.RefereeHolder.IsSameTeam(player.NetId, owner, strongOnly: false);
        return (player.NetId != NetId || _areaSkillProperties.SelfInflicted) && _areaSkillProperties.Allows(player, player.GetComponent<HealthController>(), isAlly);
    }

    private bool Accepts(Collider thing) =>
        !_areaSkillProperties.AffectPlayersOnly && (thing.GetComponent<HealthController>() is not { } health || !health.IsDead());

    protected virtual void OnEnter(ReadOnlySpan<Collider> colliders)
    {
        foreach (var collider in colliders)
        {
            if (!_collidersAffectedByArea.ContainsKey(collider))
                OnApplySkill?.Invoke(collider);
        }
    }

    protected virtual void OnStay(ReadOnlySpan<Collider> colliders)
    {
        foreach (var collider in colliders)
            OnStaySkill?.Invoke(collider);
    }

    protected virtual void OnExit(ReadOnlySpan<Collider> colliders)
    {
        foreach (var collider in colliders)
        {
            if (!_collidersAffectedByArea.ContainsKey(collider))
                continue;

            OnExitAreaSkill?.Invoke(collider);
            _collidersAffectedByArea.Remove(collider);
        }
    }

    protected override void OnDestroy()
    {
        OnStopAreaSkill?.Invoke(true);
        base.OnDestroy();
    }

    [ClientCall(LastsUntil = nameof(RpcStopSkill))] private partial void RpcExecuteSkill(SpecialProperties properties, int startTick);

    [ClientCall] private partial void RpcStopSkill(SpecialProperties properties);

    private static int TicksOf(float seconds) => float.IsInfinity(seconds) ? 0 : ToTicksFromSeconds(seconds);

    /// <summary>Shows the area. Its remaining delay is 0 on clients that see it only after it has opened.</summary>
    private void OnRpcExecuteSkill(SpecialProperties properties, int startTick)
    {
        var passed = (Tick - startTick) / (float)GameConstants.TicksPerSecond;
        var present = properties with { TravelTime = Math.Clamp(properties.TravelTime - passed, 0, properties.TravelTime) };
        _specials ??= GetComponents<ISpecial>();
        foreach (var special in _specials)
            special.StartSpecial(present);
    }

    private void OnRpcStopSkill(SpecialProperties properties)
    {
        _specials ??= GetComponents<ISpecial>();
        foreach (var special in _specials)
            special.StopSpecial(properties);
    }
}
