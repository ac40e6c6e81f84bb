using System.Numerics;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Acts on targets that enter an area, stay in it and leave it, until the ability is cancelled.</summary>
/// <remarks>Only the server searches the area.</remarks>
public partial class EndlessAuraNode : CancelableNode
{
    private const int MostTargets = 50;

    private readonly Collider[] _found = new Collider[MostTargets];
    private readonly Dictionary<int, AffectedTarget> _inside = [];
    private readonly HashSet<int> _present = [];
    private readonly List<int> _gone = [];

    [Field(Alias = "self")] public InputDataPort<InteractionTable> SelfInteractionPort { get; set; } = new();

    [Field(Alias = "allies")] public InputDataPort<InteractionTable> AllyInteractionPort { get; set; } = new();

    [Field(Alias = "enemies")] public InputDataPort<InteractionTable> EnemyInteractionPort { get; set; } = new();

    [Field(Alias = "radius")] public InputDataPort<float> RadiusPort { get; set; } = new();

    [Field] public InputDataPort<Vector3> Center { get; set; } = new();

    [Field] public InputDataPort<Vector3> Offset { get; set; } = new();

    [Field] public InputDataPort<LayerMask> Layer { get; set; } = new();

    /// <summary>Whether targets behind cover are ignored when they enter or stay. The aura's layers have to include the cover.</summary>
    [Field] public bool HasRaycheck { get; set; }

    /// <summary>Whether to check the conditions again in each tick: a target that no longer meets them counts as gone.</summary>
    [Field] public bool CheckConditionsOnStay { get; set; }

    [Field] public bool CancelOnDeath { get; set; }

    [Field] public bool CancelOnKnockout { get; set; }

    [Field(Alias = "cancelOnMove")] public InputDataPort<bool> ShouldCancelOnMove { get; set; } = new();

    /// <summary>Interaction table for targets for which none of the three tables above was set.</summary>
    [Field] public InteractionTable Interaction { get; set; } = new() { AffectPlayersOnly = true };

    [Field(Alias = "onEnter")] public List<DamageDealtCallbackNode> OnEnterCallback { get; set; } = [];

    [Field(Alias = "onStay")] public List<DamageDealtCallbackNode> OnStayCallback { get; set; } = [];

    [Field(Alias = "onExit")] public List<DamageDealtCallbackNode> OnExitCallback { get; set; } = [];

    protected override bool ExitCondition => false;

    /// <summary>True in ticks in which the aura searches its area.</summary>
    protected virtual bool IsDue => true;

    [Dependency] protected static partial PhysicsWorld Physics { get; }

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        if (MustEnd(abilitySystem, tick, abilityInstance))
            abilityInstance.CancelAbility();
        else if (abilitySystem.IsServer && IsDue)
            Act(abilitySystem, abilityInstance);
    }

    public override void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        foreach (var target in _inside.Values)
            OnExitCallback.Raise(abilityInstance, target);

        _inside.Clear();
    }

    /// <summary>An aborted aura releases the targets inside: no other code undoes the aura's effects on them.</summary>
    public override void OnBreak(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => OnExit(abilitySystem, abilityInstance);

    protected override void OnEnterPostCancelCheck(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _inside.Clear();

    /// <summary>Finds the colliders in the area and returns their number.</summary>
    protected virtual int GetTargetsInArea(IAbilityInstance abilityInstance, Vector3 center, Span<Collider> found) =>
        Physics.OverlapSphere(center, abilityInstance.GetData(RadiusPort), found, abilityInstance.GetData(Layer).Bits);

    /// <summary>Decides once, when a target enters, whether it can be affected at all.</summary>
    protected virtual bool IsCandidate(AffectedTarget target, AbilitySystem abilitySystem) => target.PlayerController.Exists()
        ? Interaction.AffectSelf || !AbilitySystemUtils.IsSelf(abilitySystem, target.PlayerController)
        : !Interaction.AffectPlayersOnly && target.HasHealthController;

    /// <summary>Decides whether the aura acts on the target in its present state.</summary>
    protected virtual bool ShouldAffect(AffectedTarget target, AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => AbilitySystemUtils.ShouldAffect(
        abilitySystem,
        target.HealthController,
        target.PlayerController,
        Interaction,
        abilityInstance.GetData(SelfInteractionPort),
        abilityInstance.GetData(AllyInteractionPort),
        abilityInstance.GetData(EnemyInteractionPort));

    /// <summary>Acts on all targets inside as if they had just entered.</summary>
    protected void EnterAgain(IAbilityInstance abilityInstance)
    {
        foreach (var target in _inside.Values)
            RaiseInSight(OnEnterCallback, abilityInstance, target);
    }

    private void RaiseInSight(List<DamageDealtCallbackNode> callbacks, IAbilityInstance abilityInstance, AffectedTarget target)
    {
        for (var i = 0; i < callbacks.Count; i++)
        {
            if (!HasRaycheck || IsInSight(abilityInstance, target))
                callbacks[i].OnDamageDealt(abilityInstance, target);
        }
    }

    private bool IsInSight(IAbilityInstance abilityInstance, AffectedTarget target)
    {
        var abilitySystem = abilityInstance.AbilitySystemObject;
        if (!target.PlayerController.Exists() || AbilitySystemUtils.IsSelf(abilitySystem, target.PlayerController)
            || target.PlayerController.GetComponent<Collider>() is not { } collider)
            return true;

        var center = abilityInstance.GetData(Center) + abilityInstance.GetData(Offset);
        if (collider.Bounds.Contains(center))
            return true;

        var way = collider.Bounds.Center - center;
        var direction = way.ToDirection();
        var ownWidth = abilitySystem.GetComponent<Collider>() is { } own ? own.Bounds.Extents.X : 0;
        return direction == Vector3.Zero
            || !Physics.Raycast(center - direction * ownWidth, direction, out _, way.Length(), GameplayHelper.ObstacleHitMask & abilityInstance.GetData(Layer).Bits);
    }

    private bool MustEnd(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        if (abilityInstance.ShouldCancel())
            return true;

        if (abilitySystem.MovementController is var movement && movement.Exists()
            && (movement.IsLockedStunOnTick(tick) || (movement.IsMoving && abilityInstance.GetData(ShouldCancelOnMove))))
            return true;

        return abilitySystem.HealthController is var health && health.Exists()
            && ((CancelOnKnockout && health.IsDead()) || (CancelOnDeath && health.IsReallyDead()));
    }

    private void Act(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _present.Clear();
        var center = abilityInstance.GetData(Center) + abilityInstance.GetData(Offset);
        foreach (var collider in _found.AsSpan(0, GetTargetsInArea(abilityInstance, center, _found)))
            Meet(collider, abilitySystem, abilityInstance);

        _gone.Clear();
        foreach (var id in _inside.Keys)
        {
            if (!_present.Contains(id))
                _gone.Add(id);
        }

        foreach (var id in _gone)
        {
            _inside.Remove(id, out var target);
            OnExitCallback.Raise(abilityInstance, target);
        }
    }

    private void Meet(Collider collider, AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (_inside.TryGetValue(collider.InstanceId, out var known))
        {
            // A guard who has been won over leaves as an enemy, and enters again as an ally.
            if (known.WasAlly != SideOf(known, abilitySystem) || (CheckConditionsOnStay && !ShouldAffect(known, abilitySystem, abilityInstance)))
                return;

            _present.Add(collider.InstanceId);
            RaiseInSight(OnStayCallback, abilityInstance, known);
            return;
        }

        var target = AffectedTarget.GetTarget(collider.SceneObject);
        if (!IsCandidate(target, abilitySystem) || !ShouldAffect(target, abilitySystem, abilityInstance))
            return;

        _present.Add(collider.InstanceId);
        target = target with { WasAlly = SideOf(target, abilitySystem) };
        _inside.Add(collider.InstanceId, target);
        RaiseInSight(OnEnterCallback, abilityInstance, target);
    }

    private static bool? SideOf(AffectedTarget target, AbilitySystem abilitySystem) =>
        target.PlayerController.Exists() ? AbilitySystemUtils.IsAlly(abilitySystem, target.PlayerController) : null;
}
