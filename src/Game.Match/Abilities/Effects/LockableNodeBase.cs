using Game.Match.Inventory;

namespace Game.Match.Abilities;

/// <summary>Locks or unlocks what the player controls.</summary>
public abstract partial class LockableNodeBase : SingleExecutionAbilityNode
{
    [Field(Alias = "what")] public Lockables LockablesSet { get; set; }

    /// <summary>Only the same origin unlocks what it locked.</summary>
    [Field] public LockOrigin Origin { get; set; }
}
