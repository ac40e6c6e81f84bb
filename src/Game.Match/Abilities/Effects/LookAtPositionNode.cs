/*
 * Points the player's transform at the position from the port as it stands, height included, in
 * each process that enters the node.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Turns the player towards a place.</summary>
public sealed partial class LookAtPositionNode : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<Vector3> Position { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilitySystem.Transform.LookAt(abilityInstance.GetData(Position));
}
