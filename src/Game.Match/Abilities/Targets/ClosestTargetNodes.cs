/*
 * Picks one target for an aimed ability and reports it with its distance and direction. Search
 * calls Find, which tries the hinted target, then the preferred colliders, then a full
 * TargetCalculator search, and stops at the first success. Search then writes all three output
 * ports, even when nothing was found. The base node searches once on entry and can leave at once,
 * while the level node calls Search from OnTick and then runs the steps wired to OutLevelChange.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Network;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Finds the target at which the player aims.</summary>
public partial class GetClosestTargetInFocusNode : AbilityNodeBase
{
    [Dependency] private partial TargetCalculator Targets { get; }

    /// <summary>
    /// Refilled by each successful search, so a later search of this node changes the same list
    /// that it passed to the port before.
    /// </summary>
    private readonly List<Collider> _struck = [];

    [Field] public InputDataPort<float> Radius { get; set; } = new();

    [Field] public InputDataPort<Vector3> Center { get; set; } = new();

    [Field] public InputDataPort<Vector3> Offset { get; set; } = new();

    /// <summary>Width of the searched angle in degrees; 180 covers everything ahead.</summary>
    [Field] public InputDataPort<short> FocusAngle { get; set; } = new();

    [Field] public InputDataPort<Vector3> FocusDirection { get; set; } = new();

    /// <summary>Network ids of players to ignore.</summary>
    [Field] public InputDataPort<List<int>> IdsToIgnore { get; set; } = new();

    /// <summary>Colliders to search before all others.</summary>
    [Field(Alias = "first")] public InputDataPort<List<Collider>> ColliderToPrioritize { get; set; } = new();

    /// <summary>Whether to prefer the target that the aim hint has shown to the player.</summary>
    [Field] public bool IsSnap { get; set; }

    /// <summary>Whether to measure distances from the player instead of from the centre.</summary>
    [Field] public bool UsePlayerPosition { get; set; }

    /// <summary>Whether to find nothing while the player is blinded.</summary>
    [Field] public bool MissIfBlind { get; set; }

    [Field] public bool IgnoreDirection { get; set; }

    [Field] public bool PrioritizeLowHealth { get; set; }

    [Field(Alias = "filter")] public TargetFilterOptions FilterOptions { get; set; } = null!;

    [Field(Alias = "priorities")] public SkillPriorityOptions? SkillPriorityOptions { get; set; }

    /// <summary>A list with the target; null if there is none.</summary>
    [Field(Alias = "target")] public OutputDataPort<List<Collider>> OutputObject { get; set; } = OutputDataPort<List<Collider>>.Unwired;

    [Field(Alias = "distance")] public OutputDataPort<float> OutputDistance { get; set; } = OutputDataPort<float>.Unwired;

    [Field(Alias = "direction")] public OutputDataPort<Vector3> OutputDirection { get; set; } = OutputDataPort<Vector3>.Unwired;

    protected internal override bool IsInstant => true;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Search(abilitySystem, abilityInstance);

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => true;

    protected void Search(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var target = Find(abilitySystem, abilityInstance);
        // Measured from the ability's player, even when the search has another centre. A player at
        // the origin and a target at (3, 0, 4) give a distance of 5; no target gives 0.
        var way = target.Exists() ? target.Transform.Position - abilitySystem.Transform.Position : Vector3.Zero;
        abilityInstance.SetData(OutputObject, target.Exists() ? WithWhoHides(target) : null);
        abilityInstance.SetData(OutputDistance, way.Length());
        abilityInstance.SetData(OutputDirection, way.ToDirection());
    }

    /// <summary>Returns the target. For a barrel, adds the player inside it, who is hit as well.</summary>
    private List<Collider> WithWhoHides(Collider target)
    {
        _struck.Clear();
        _struck.Add(target);
        // The target is already at index 0, so a hidden player comes second and readers of the
        // first entry still get the barrel.
        var hidden = target.GetComponent<BarrelController>() is { } barrel ? GameNetworkHelper.GetObjectFromNetIdValue<Collider>(barrel.OwnerNetworkId) : null;
        if (hidden.Exists())
            _struck.Add(hidden);

        return _struck;
    }

    private Collider? Find(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.Controller.Exists())
            return null;

        if (IsSnap)
        {
            // In snap mode, a player without the hint component gets no target at all, not a
            // normal search.
            if (abilitySystem.GetComponent<SnapHintController>() is not { } snap)
                return null;

            // Matches a list of exactly one entry; otherwise the normal search below goes on. A
            // hinted target is returned without the blindness test or the filter options.
            if (snap.GetTarget(clearTarget: true) is [var shown])
                return shown;
        }

        if (MissIfBlind && abilitySystem.GetComponent<VisibilityController>() is { IsBlind: true })
            return null;

        var search = new TargetSearch(
            abilitySystem.Controller,
            FilterOptions,
            abilityInstance.GetData(Center) + abilityInstance.GetData(Offset),
            abilityInstance.GetData(FocusDirection).ToDirection(),
            abilityInstance.GetData(Radius),
            abilityInstance.GetData(FocusAngle),
            SkillPriorityOptions,
            UsePlayerPosition,
            IgnoreDirection,
            PrioritizeLowHealth,
            abilityInstance.GetData(IdsToIgnore));
        // Both calls get the same search limits. The full search runs only if no preferred
        // collider is chosen; a null or empty list gives an empty span.
        var preferred = Targets.Choose(CollectionsMarshal.AsSpan(abilityInstance.GetData(ColliderToPrioritize)), search);
        return preferred.Exists() ? preferred : Targets.Find(search);
    }
}

/// <summary>Searches again each time the level changes, until the last level.</summary>
public sealed partial class GetClosestTargetInFocusLevelNode : GetClosestTargetInFocusNode
{
    /// <summary>
    /// Starts at -1 so that level 0 already counts as a change and causes a first search.
    /// </summary>
    private int _lastLevel = -1;
    private bool _shouldExit;

    [Field] public InputDataPort<int> Level { get; set; } = new();

    [Field] public InputDataPort<int> TotalLevels { get; set; } = new();

    [Field(Alias = "until")] public InputDataPort<bool> ShouldExitPort { get; set; } = new();

    /// <summary>Steps that run after each search.</summary>
    [Field(Alias = "each")] public AbilityFlowPort OutLevelChange { get; set; } = AbilityFlowPort.Unwired;

    protected internal override bool IsInstant => false;

    protected internal override AbilityFlowPort? Fork => OutLevelChange;

    /// <summary>
    /// Replaces the base search on entry; without this empty override, the node would search once
    /// before its first tick.
    /// </summary>
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        if (_shouldExit)
            return;

        var level = abilityInstance.GetData(Level);
        // Set before the level comparison, so the node can end on a tick without a new level, yet
        // a new last level is still searched. With TotalLevels 3 and levels 1, 1, 2, 3 over four
        // ticks, it searches on the first, third and fourth, and the fourth also sets this flag.
        _shouldExit = abilityInstance.GetData(ShouldExitPort) || level >= abilityInstance.GetData(TotalLevels);
        if (level == _lastLevel)
            return;

        Search(abilitySystem, abilityInstance);
        _lastLevel = level;
        // Must follow Search, so that the wired steps read this level's target and not the
        // previous one.
        abilitySystem.GoToNext(abilitySystem, abilityInstance, OutLevelChange.Connections);
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _shouldExit;
}
