using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Network;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Finds the one whom the player aims at.</summary>
public partial class GetClosestTargetInFocusNode : AbilityNodeBase
{
    [Dependency] private partial TargetCalculator Targets { get; }

    private readonly List<Collider> _struck = [];

    [Field] public InputDataPort<float> Radius { get; set; } = new();

    [Field] public InputDataPort<Vector3> Center { get; set; } = new();

    [Field] public InputDataPort<Vector3> Offset { get; set; } = new();

    /// <summary>In degrees; 180 is everything ahead.</summary>
    [Field] public InputDataPort<short> FocusAngle { get; set; } = new();

    [Field] public InputDataPort<Vector3> FocusDirection { get; set; } = new();

    /// <summary>Network ids.</summary>
    [Field] public InputDataPort<List<int>> IdsToIgnore { get; set; } = new();

    /// <summary>Looked at before all others.</summary>
    [Field(Alias = "first")] public InputDataPort<List<Collider>> ColliderToPrioritize { get; set; } = new();

    /// <summary>Whom the player is shown as his target comes first.</summary>
    [Field] public bool IsSnap { get; set; }

    /// <summary>Distances count from the player instead of from the centre.</summary>
    [Field] public bool UsePlayerPosition { get; set; }

    /// <summary>Who is blind finds nobody.</summary>
    [Field] public bool MissIfBlind { get; set; }

    [Field] public bool IgnoreDirection { get; set; }

    [Field] public bool PrioritizeLowHealth { get; set; }

    [Field(Alias = "filter")] public TargetFilterOptions FilterOptions { get; set; } = null!;

    [Field(Alias = "priorities")] public SkillPriorityOptions? SkillPriorityOptions { get; set; }

    /// <summary>A list with the target in it; none without one.</summary>
    [Field(Alias = "target")] public OutputDataPort<List<Collider>> OutputObject { get; set; } = OutputDataPort<List<Collider>>.Unwired;

    [Field(Alias = "distance")] public OutputDataPort<float> OutputDistance { get; set; } = OutputDataPort<float>.Unwired;

    [Field(Alias = "direction")] public OutputDataPort<Vector3> OutputDirection { get; set; } = OutputDataPort<Vector3>.Unwired;

    protected internal override bool IsInstant => true;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Search(abilitySystem, abilityInstance);

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => true;

    protected void Search(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var target = Find(abilitySystem, abilityInstance);
        var way = target.Exists() ? target.Transform.Position - abilitySystem.Transform.Position : Vector3.Zero;
        abilityInstance.SetData(OutputObject, target.Exists() ? WithWhoHides(target) : null);
        abilityInstance.SetData(OutputDistance, way.Length());
        abilityInstance.SetData(OutputDirection, way.ToDirection());
    }

    /// <summary>What strikes a barrel strikes its player, too.</summary>
    private List<Collider> WithWhoHides(Collider target)
    {
        _struck.Clear();
        _struck.Add(target);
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
            if (abilitySystem.GetComponent<SnapHintController>() is not { } snap)
                return null;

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
        var preferred = Targets.Choose(CollectionsMarshal.AsSpan(abilityInstance.GetData(ColliderToPrioritize)), search);
        return preferred.Exists() ? preferred : Targets.Find(search);
    }
}

/// <summary>Looks again whenever the level changes, until the last one.</summary>
public sealed partial class GetClosestTargetInFocusLevelNode : GetClosestTargetInFocusNode
{
    private int _lastLevel = -1;
    private bool _shouldExit;

    [Field] public InputDataPort<int> Level { get; set; } = new();

    [Field] public InputDataPort<int> TotalLevels { get; set; } = new();

    [Field(Alias = "until")] public InputDataPort<bool> ShouldExitPort { get; set; } = new();

    /// <summary>The steps after each look.</summary>
    [Field(Alias = "each")] public AbilityFlowPort OutLevelChange { get; set; } = AbilityFlowPort.Unwired;

    protected internal override bool IsInstant => false;

    protected internal override AbilityFlowPort? Fork => OutLevelChange;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        if (_shouldExit)
            return;

        var level = abilityInstance.GetData(Level);
        _shouldExit = abilityInstance.GetData(ShouldExitPort) || level >= abilityInstance.GetData(TotalLevels);
        if (level == _lastLevel)
            return;

        Search(abilitySystem, abilityInstance);
        _lastLevel = level;
        abilitySystem.GoToNext(abilitySystem, abilityInstance, OutLevelChange.Connections);
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _shouldExit;
}
