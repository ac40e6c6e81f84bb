using Engine.Ui;
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>The logic of a skill as a graph of nodes.</summary>
/// <remarks>
/// Flow nodes are steps, and data nodes are the values that steps read and write. A node's id is its
/// index in its list; content wires nodes by name. Every run works on its own copy of the graph.
/// </remarks>
public sealed partial class AbilityGraphItem : DataAsset
{
    /// <summary>Id of the graph in a match and on the wire; -1 for none.</summary>
    [Field(Alias = "number")] public int Id { get; set; } = -1;

    [Field(Alias = "flow")] public List<AbilityNodeBase> Abilities { get; set; } = [];

    [Field(Alias = "data")] public List<DataNodeBase> DataNodes { get; set; } = [];

    [Field(Alias = "references")] public List<ReferenceNodeBase> ReferenceNodes { get; set; } = [];

    /// <summary>First steps of a run.</summary>
    [Field(Alias = "start")] public AbilityFlowPort StartingNodes { get; set; } = AbilityFlowPort.Unwired;

    /// <summary>Steps that run when the running graph receives new input.</summary>
    [Field(Alias = "overwrite")] public AbilityFlowPort InputOverwriteNodes { get; set; } = AbilityFlowPort.Unwired;

    [Field] public bool IsCancelable { get; set; }

    /// <summary>Whether to compute the cooldown from the duration of the run.</summary>
    [Field] public bool HasDynamicCooldown { get; set; }

    [Field] public bool CancelOnShoot { get; set; }

    [Field] public bool CancelOnWater { get; set; }

    /// <summary>Whether to cancel the run when its player is stunned.</summary>
    [Field] public bool CancelOnMovementLock { get; set; }

    /// <summary>Whether to cancel the run when a stun locks the inventory slot from which it was started.</summary>
    [Field] public bool CancelOnSkillLock { get; set; }

    /// <summary>Whether only the server cancels the run; it then tells the clients.</summary>
    [Field] public bool NotifyCancelViaServer { get; set; }

    /// <summary>Number of runs that a player can have at the same time; 0 for any. The skill cannot be used again before one of them ends.</summary>
    [Field] public int MaxRuns { get; set; }

    [Field] public AbilitySoundDB? SoundDB { get; set; }

    [Field] public Sprite? Sprite { get; set; }

    /// <summary>Aim hint that shows where the skill will strike. A skill with a hint is aimed with a stick.</summary>
    [Field] public SkillHint? Hint { get; set; }

    /// <summary>True if all nodes are wired correctly.</summary>
    public bool IsWired { get; private set; }

    public bool AllowInputOverwrite => InputOverwriteNodes.Connections.Count > 0;

    /// <summary>True if the graph can be cancelled or steered while it runs.</summary>
    public bool IsDynamic => AllowInputOverwrite || IsCancelable;

    /// <summary>Returns all parts of the graph that a run may change, always in the same order.</summary>
    internal IContentRecord[] FindParts() =>
        [.. Abilities, .. DataNodes, .. ReferenceNodes, .. Abilities.SelectMany(static step => step.GetFields<List<DamageDealtCallbackNode>>()).SelectMany(static callbacks => callbacks)];

    protected override void OnLoad()
    {
        if (!IsWired)
            GraphWiring.Connect(this);

        IsWired = true;
    }

    /// <summary>Copies share the ports of their original, which are already wired.</summary>
    protected override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        CopyMarkedFields((AbilityGraphItem)source, copy);
        IsWired = ((AbilityGraphItem)source).IsWired;
    }
}
