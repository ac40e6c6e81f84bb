using Engine.Ui;
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>What a skill does, step by step, as a graph of nodes.</summary>
/// <remarks>
/// Flow nodes are the steps, data nodes the values that they read and write. A node is known by its place in its list;
/// content wires nodes by name. Every run works on a copy of the graph.
/// </remarks>
public sealed partial class AbilityGraphItem : DataAsset
{
    /// <summary>The number under which a match finds the graph; -1 for none. It is on the wire.</summary>
    [Field(Alias = "number")] public int Id { get; set; } = -1;

    [Field(Alias = "flow")] public List<AbilityNodeBase> Abilities { get; set; } = [];

    [Field(Alias = "data")] public List<DataNodeBase> DataNodes { get; set; } = [];

    [Field(Alias = "references")] public List<ReferenceNodeBase> ReferenceNodes { get; set; } = [];

    /// <summary>The first steps of a run.</summary>
    [Field(Alias = "start")] public AbilityFlowPort StartingNodes { get; set; } = AbilityFlowPort.Unwired;

    /// <summary>The steps that take up new input while the graph runs.</summary>
    [Field(Alias = "overwrite")] public AbilityFlowPort InputOverwriteNodes { get; set; } = AbilityFlowPort.Unwired;

    [Field] public bool IsCancelable { get; set; }

    /// <summary>The cooldown follows from how long the graph ran.</summary>
    [Field] public bool HasDynamicCooldown { get; set; }

    [Field] public bool CancelOnShoot { get; set; }

    [Field] public bool CancelOnWater { get; set; }

    /// <summary>A stun of the owner cancels the run.</summary>
    [Field] public bool CancelOnMovementLock { get; set; }

    /// <summary>A stun that reaches the slot of the run's input cancels the run.</summary>
    [Field] public bool CancelOnSkillLock { get; set; }

    /// <summary>Only the server cancels, and tells the clients.</summary>
    [Field] public bool NotifyCancelViaServer { get; set; }

    [Field] public AbilitySoundDB? SoundDB { get; set; }

    [Field] public Sprite? Sprite { get; set; }

    /// <summary>Shows where the skill will strike; with one, the skill is aimed with a stick.</summary>
    [Field] public SkillHint? Hint { get; set; }

    /// <summary>Nothing is wrong with the way in which the nodes are wired.</summary>
    public bool IsWired { get; private set; }

    public bool AllowInputOverwrite => InputOverwriteNodes.Connections.Count > 0;

    /// <summary>The graph can be cancelled or steered while it runs.</summary>
    public bool IsDynamic => AllowInputOverwrite || IsCancelable;

    /// <summary>Everything in the graph that a run may change, always in the same order.</summary>
    internal IContentRecord[] FindParts() =>
        [.. Abilities, .. DataNodes, .. ReferenceNodes, .. Abilities.SelectMany(static step => step.GetFields<List<DamageDealtCallbackNode>>()).SelectMany(static callbacks => callbacks)];

    protected override void OnLoad()
    {
        if (!IsWired)
            GraphWiring.Connect(this);

        IsWired = true;
    }

    /// <summary>Copies share the ports of their original, which are wired by then.</summary>
    protected override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        CopyMarkedFields((AbilityGraphItem)source, copy);
        IsWired = ((AbilityGraphItem)source).IsWired;
    }
}
