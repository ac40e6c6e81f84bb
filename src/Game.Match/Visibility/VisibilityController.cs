using System.Numerics;
using Engine.Network;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Visibility;

/// <summary>Decides which characters see its own character or object, and how far this one sees.</summary>
/// <remarks>A character that fights or takes damage is visible for a moment.</remarks>
[Reusable]
public partial class VisibilityController : GameNetworkBehaviour, IGameFixedUpdateObserver, IGameUpdateObserver, IHealth
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>The radius in world units that a blind character sees.</summary>
    [Field] private float _defaultBlindnessVisibilityRadius = 3;

    /// <summary>The types of hiding places that never hide the character.</summary>
    [Field] private List<VisibilityType> _ignoreTypes = [];

    /// <summary>The radius that the character sees in each type of hiding place.</summary>
    [Field] private List<VisibilityRadius> _visibilityRadius = [];

    [Field] private List<VisibilityConfig> _initialConfigs = [];

    // Clients receive the following properties in this order. Server and clients compute everything else themselves.
    [Sync] private partial VisibilityActionTick ScheduleActionTick { get; set; }

    [Sync] private partial float AdditionalGrassVisibilityPercentage { get; set; }

    [Sync(Hook = nameof(OnForceVisibilityChange))] internal partial bool IsForcedVisible { get; private set; }

    [Sync] public partial float BlindnessRadius { get; private set; }

    [Sync] public partial bool IsBlind { get; private set; }

    private readonly HidingPlaces _places = new();
    private readonly SightRadii _radii;
    private readonly SeenWarning _warning;
    private readonly List<VisibilityChecker> _checkers = [];

    /// <summary>On the server, the radius of each blindness that the character suffers from at present.</summary>
    private readonly List<float> _blindRadii = [];

    private HealthController? _healthController;
    private PlayerController? _playerController;
    private SharedSwitch _forcedVisibility;

    public VisibilityController()
    {
        _radii = new SightRadii(this);
        _warning = new SeenWarning(this);
    }

    /// <summary>The kind of animal; None for guards and for objects that are no players.</summary>
    public CharacterEnum Character =>
        IsPlayer ? CharacterExtension.Find(_playerController!.Profile?.CharacterKey) : CharacterEnum.None;

    /// <summary>Whether this is the player that the client controls or watches.</summary>
    public bool IsMainPlayer =>
        MainPlayer is { IsStarted: true, Behaviour: var player } && player.Exists() && player.SceneObject == SceneObject;

    internal bool IsDead => _healthController.Exists() && _healthController.IsDead();

    /// <summary>Radius in world units within which the character hears hidden players.</summary>
    public float HearingRadius { get; set; }

    /// <summary>On a client, whether the server no longer sends the character's position, because the viewer cannot see it.</summary>
    public bool IsOutOfSight { get; set; }

    /// <inheritdoc cref="SeenWarning.Present"/>
    public VisibilitySpecial IsBeingSeenButItShouldNot { get => _warning.Present; set => _warning.Present = value; }

    public VisibilitySpecial PreviousIsBeingSeenButItShouldNot => _warning.Previous;

    /// <summary>Whether the character is in a place that hides it from others.</summary>
    internal bool IsHiding
    {
        get
        {
            for (var i = 0; i < _places.Count; i++)
            {
                if (!_places[i].IgnoreVisibilityCheck)
                    return true;
            }

            return false;
        }
    }

    internal bool IsPlayer { get; private set; }

    /// <summary>Whether the character is visible at present even in hiding places.</summary>
    internal bool IsOpenlySeen => HasJustActed || IsForcedVisible;

    internal List<VisibilityRadius> Radii => _visibilityRadius;

    internal List<VisibilityChecker> Checkers => _checkers;

    private bool HasJustActed => Tick < ScheduleActionTick.ActionTick + ScheduleActionTick.Delay;

    /// <summary>Whether a blind character cannot see a place.</summary>
    public static bool IsAffectedByBlindness(VisibilityController controller, Transform other) =>
        controller.IsBlind && Vector3.DistanceSquared(controller.Transform.Position, other.Position) > controller.BlindnessRadius * controller.BlindnessRadius;

    public bool IsSameTeam(VisibilityController other) =>
        IsPlayer && other.IsPlayer && other != this
        && GameCore.TeamManager is { } teams && teams.IsSameTeam(NetId, other.NetId, strongOnly: false);

    /// <summary>How well another character sees this one. For the character itself: whether it hides.</summary>
    /// <remarks>Called for many pairs of characters in each tick, so it compares squared distances and allocates nothing.</remarks>
    public virtual VisibilityStatus IsVisibleBy(VisibilityController? other)
    {
        if (!other.Exists())
            return VisibilityStatus.Visible;

        if (other == this)
            return IsHiddenFrom(this, isSelf: true);

        if (IsOutOfSight)
            return VisibilityStatus.Invisible;

        if (IsAffectedByBlindness(other, Transform))
            return VisibilityStatus.Invisible;

        if (IsForcedVisible)
            return VisibilityStatus.Visible;

        if (IsSameTeam(other))
        {
            var isHidden = HasType(VisibilityType.InvisibilitySpecial) || HasType(VisibilityType.Grass);
            return isHidden ? VisibilityStatus.PartiallyVisible : VisibilityStatus.Visible;
        }

        return AskCheckers(other) ?? IsHiddenFrom(other, isSelf: false);
    }

    /// <summary>On the server, whether another character's client may know this one's position: because the other senses it, or soon could.</summary>
    /// <param name="viewer">The other character; null for a viewer who sees everything.</param>
    /// <param name="notice">Distance in world units by which the two can approach until the client has received the position.</param>
    public bool IsKnownTo(VisibilityController? viewer, float notice)
    {
        if (!viewer.Exists() || viewer == this || (!IsHiding && !viewer.IsBlind) || IsSameTeam(viewer))
            return true;

        var distance = Vector3.DistanceSquared(Transform.Position, viewer.Transform.Position);
        if (viewer.IsBlind && !IsWithin(distance, viewer.BlindnessRadius + notice))
            return false;

        // The barrel itself is visible to all players, so its position is no secret.
        var isSeen = HasType(VisibilityType.Barrel)
            ? IsHiddenFrom(viewer, isSelf: false, exceptBarrel: true) != VisibilityStatus.Invisible
            : IsVisibleBy(viewer) != VisibilityStatus.Invisible;
        return isSeen || IsWithin(distance, MathF.Max(viewer._radii.Farthest, viewer.HearingRadius) + notice) || IsWatching(viewer);
    }

    /// <summary>The special sense by which the character sees hidden players.</summary>
    public VisibilitySpecial GetVisibilitySpecial() => Character switch
    {
        CharacterEnum.Eagle => VisibilitySpecial.Eagle,
        CharacterEnum.Giraffe => VisibilitySpecial.Giraffe,
        CharacterEnum.Shark => VisibilitySpecial.Shark,
        _ => VisibilitySpecial.Generic,
    };

    /// <summary>Searches the object for checkers again, after one was added.</summary>
    public void RefreshVisibilityCheckerCache()
    {
        _checkers.Clear();
        _checkers.AddRange(GetComponents<VisibilityChecker>());
    }

    public bool HasType(VisibilityType type) => _places.Has(type);

    public bool HasConfig(int id) => _places.Has(id);

    /// <summary>The first hiding place of a type that the character is in; null for none.</summary>
    public VisibilityConfig? GetConfig(VisibilityType type) => _places.Find(type);

    /// <inheritdoc cref="HidingPlaces.Enter"/>
    public void InjectConfiguration(VisibilityConfig config)
    {
        if (HasConfig(config.Id) || !_ignoreTypes.Contains(config.Type))
            _places.Enter(config);
    }

    /// <inheritdoc cref="HidingPlaces.Leave"/>
    public void RemoveConfiguration(int id) => _places.Leave(id);

    /// <summary>Hides the character by one of its own skills, or ends this. Repeated calls have no effect.</summary>
    public void Hide(VisibilityConfig cover, bool isHidden)
    {
        if (HasConfig(cover.Id) == isHidden)
            return;

        if (isHidden)
            InjectConfiguration(cover);
        else
            RemoveConfiguration(cover.Id);
    }

    /// <summary>Removes the character from all hiding places, after it was moved to another position.</summary>
    public void ResetAllConfigs()
    {
        _places.Clear();
        foreach (var config in _initialConfigs)
            InjectConfiguration(config);
    }

    /// <summary>The full radius that the character sees in a type of hiding place; 0 if it cannot see into them.</summary>
    public float GetRawVisibilityRadius(VisibilityType type) => _radii.Full(type);

    /// <summary>The radius that the character sees there at present. It grows and shrinks over some ticks.</summary>
    public float GetCurrentVisibilityRadius(VisibilityType type) => _radii.Current(type);

    public void InsertOrUpdateRadiusOfType(VisibilityType type, float radius)
    {
        _radii.Set(type, radius);
        GameCore.Wake(this);
    }

    /// <inheritdoc cref="SightRadii.SetCurrent"/>
    public void UpdateActualVisibilityRadius(VisibilityType type, float radius) => _radii.SetCurrent(type, radius);

    public float GetGrassRadiusWithAddition(float radius) => radius * (1 + AdditionalGrassVisibilityPercentage);

    /// <summary>On the server, enlarges the character's radius in grass by a share.</summary>
    public void IncrementGrassVisibilityPercentage(float fraction)
    {
        if (ServerOnly())
            AdditionalGrassVisibilityPercentage += fraction;
    }

    /// <summary>On the server, makes the character visible in all hiding places. Has to be ended as often as it was started.</summary>
    public void ForceVisibility(bool force)
    {
        if (!ServerOnly())
            return;

        _forcedVisibility.Set(force);
        IsForcedVisible = _forcedVisibility.IsOn;
    }

    /// <summary>On the server, makes the character visible in hiding places for some ticks from now on.</summary>
    public void RefreshAction(int delay = GameConstants.TicksVisibleAfterAction)
    {
        if (IsServer)
            ScheduleActionTick = new VisibilityActionTick(Tick, delay);
    }

    /// <summary>On the server, limits the character's sight to a radius. Of several radii, the smallest counts.</summary>
    public void ApplyBlindness(float radius, EffectType effect)
    {
        if (!IsServer)
            return;

        _blindRadii.Add(radius);
        IsBlind = true;
        BlindnessRadius = _blindRadii.Min();
        RpcApplyBlindnessVfx(NetId, (int)effect);
    }

    /// <summary>On the server, ends one blindness. The character stays blind until the last one has ended.</summary>
    public void RemoveBlindness(float radius, EffectType effect)
    {
        if (!_blindRadii.Remove(radius))
            return;

        if (_blindRadii.Count > 0)
            BlindnessRadius = _blindRadii.Min();
        else
            RemoveBlindness(effect);
    }

    /// <summary>On the server, lets the character see again, however often it was blinded.</summary>
    public void RemoveBlindness(EffectType effect)
    {
        if (!IsServer || !IsBlind)
            return;

        _blindRadii.Clear();
        IsBlind = false;
        RpcRemoveBlindnessVfx(NetId, (int)effect);
    }

    /// <summary>On the server, changes the radius that the blind character sees.</summary>
    public void SetNewBlindnessRadius(float multiplier)
    {
        if (IsServer)
            BlindnessRadius = _defaultBlindnessVisibilityRadius * multiplier;
    }

    public void ResetBlindnessRadius() => SetNewBlindnessRadius(1);

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => RefreshAction();

    public void OnAddedShield()
    {
        if (!_healthController.Exists() || _healthController.LastChangeHealthOrigin.RevealsHidden())
            RefreshAction();
    }

    public void OnHealed(ChangeHealthOrigin origin)
    {
        if (origin.RevealsHidden())
            RefreshAction();
    }

    public void OnRevive() => RefreshAction();

    public void OnRespawn() => RefreshAction();

    public void OnFall() => EndBlind();

    public void FixedUpdateLoop()
    {
        // Objects that are no players need no sight.
        if (!IsPlayer && _visibilityRadius.Count == 0)
        {
            GameCore.Rest(this);
            return;
        }

        _radii.Step();
        _warning.Test();
        for (var i = _checkers.Count - 1; i >= 0; i--)
        {
            if (!_checkers[i].Exists())
                _checkers.RemoveAt(i);
        }
    }

    public void UpdateLoop()
    {
        if (GameCore.IsClient)
            _warning.EndFrame();
        else
            GameCore.RestUntil(this, double.PositiveInfinity);
    }

    [ClientCall(LastsUntil = nameof(RpcRemoveBlindnessVfx))] private partial void RpcApplyBlindnessVfx(uint netId, int effect);

    [ClientCall] private partial void RpcRemoveBlindnessVfx(uint netId, int effect);

    protected override void AwakeCallback()
    {
        _playerController = GetComponent<PlayerController>();
        IsPlayer = _playerController.Exists();
        _healthController = GetComponent<HealthController>();
        RefreshVisibilityCheckerCache();
        if (GameCore.IsServer)
            BlindnessRadius = _defaultBlindnessVisibilityRadius;

        foreach (var config in _initialConfigs)
            InjectConfiguration(config);
    }

    private static bool IsWithin(float squaredDistance, float radius) => squaredDistance < radius * radius;

    private VisibilityStatus? AskCheckers(VisibilityController other)
    {
        foreach (var checker in _checkers)
        {
            if (checker.Exists() && checker.IsSeenBy(other, out _) is { } answer)
                return answer;
        }

        foreach (var checker in other._checkers)
        {
            if (checker.Exists() && checker.CanSee(this, out _) is { } answer)
                return answer;
        }

        return null;
    }

    /// <summary>Whether this character sees a hidden one through a special sense, of which the hidden player is warned.</summary>
    private bool IsWatching(VisibilityController other)
    {
        foreach (var checker in _checkers)
        {
            if (checker.Exists() && checker.CanSee(other, out var special) is not null && special != VisibilitySpecial.None)
                return true;
        }

        return false;
    }

    private VisibilityStatus IsHiddenFrom(VisibilityController other, bool isSelf, bool exceptBarrel = false)
    {
        var isPartial = false;
        var distance = Vector3.DistanceSquared(Transform.Position, other.Transform.Position);
        for (var i = 0; i < _places.Count; i++)
        {
            var place = _places[i];
            if (place.IgnoreVisibilityCheck || (exceptBarrel && place.Type == VisibilityType.Barrel))
                continue;

            if (place.Type == VisibilityType.InvisibilitySpecial && IsWithin(distance, GetCurrentVisibilityRadius(place.Type)))
            {
                isPartial = true;
                continue;
            }

            if (place.SetVisibleAfterAction && HasJustActed)
                continue;

            var isInside = other.HasConfig(place.Id);
            if (place.CanSeeInside && isInside)
                continue;

            if (isSelf || !place.IsVisibleByRadius || !isInside || !IsWithin(distance, other.GetCurrentVisibilityRadius(place.Type)))
                return VisibilityStatus.Invisible;
        }

        return isPartial ? VisibilityStatus.PartiallyVisible : VisibilityStatus.Visible;
    }

    private void EndBlind()
    {
        RefreshAction();
        RemoveBlindness(EffectType.None);
    }

    private void OnForceVisibilityChange(bool force)
    {
        if (!ClientOnly())
            return;

        foreach (var observer in GetComponents<IForceVisibilityObserver>())
            observer.OnForceVisibility(force);
    }

    private void OnRpcApplyBlindnessVfx(uint netId, int effect)
    {
        if (netId != NetId || !IsMainPlayer || IsDead)
            return;

        foreach (var overlay in GetOverlays())
            overlay.StartEffect((EffectType)effect, 0);
    }

    private void OnRpcRemoveBlindnessVfx(uint netId, int effect)
    {
        if (netId != NetId || !IsMainPlayer)
            return;

        foreach (var overlay in GetOverlays())
            overlay.StopEffect((EffectType)effect);
    }

    private static IEffect[] GetOverlays() => Camera.Main.Exists() ? Camera.Main.SceneObject.GetComponents<IEffect>() : [];
}
