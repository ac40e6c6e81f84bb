/*
 * Leaves a player who already stands on the navigation mesh alone and otherwise moves the
 * transform to a point of the mesh, in each process that enters the node.
 */
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Moves the player to the nearest walkable position, unless the present one is walkable.</summary>
public sealed partial class ForceCharacterToValidPositionNode : SingleExecutionAbilityNode
{
    private const float SearchRadius = 100;

    [Field(Alias = "when")] public InputDataPort<bool> ForceValidPosition { get; set; } = new(true);

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var position = abilitySystem.Transform.Position;
        // The search runs only if the port is true and the position is off the mesh. The point is
        // whichever one GetRandomPointInNavMesh returns; if it finds none, the player stays put.
        if (abilityInstance.GetData(ForceValidPosition) && !PhysicsHelper.IsPointInNavMesh(position) && PhysicsHelper.GetRandomPointInNavMesh(position, out var valid, SearchRadius))
            abilitySystem.Transform.Position = valid;
    }
}
