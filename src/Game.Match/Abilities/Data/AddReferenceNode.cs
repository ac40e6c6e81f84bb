namespace Game.Match.Abilities;

/// <summary>Registers a data node as a reference, so that nodes without a wire to it can read it.</summary>
public sealed partial class AddReferenceNode : ReferenceNodeBase
{
    [Field] public InputReferencePort Reference { get; set; } = InputReferencePort.Unwired;

    /// <summary>Index of the data node; -1 without one.</summary>
    public int ReferenceId { get; private set; }

    public override void Initialize(IAbilityInstance abilityInstance) => ReferenceId = Reference.GetReferencedNodeID();
}
