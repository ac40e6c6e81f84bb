namespace Game.Match.Abilities;

/// <summary>Makes a data node known to nodes that are not wired to it.</summary>
public sealed partial class AddReferenceNode : ReferenceNodeBase
{
    [Field] public InputReferencePort Reference { get; set; } = InputReferencePort.Unwired;

    /// <summary>The place of the data node; -1 without one.</summary>
    public int ReferenceId { get; private set; }

    public override void Initialize(IAbilityInstance abilityInstance) => ReferenceId = Reference.GetReferencedNodeID();
}
