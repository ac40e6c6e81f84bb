/*
 * On entry, reads the wanted position, asks PhysicsHelper for a navmesh point with the search
 * radius and writes the answer to the result port. Off the server, the port is not written.
 */
using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>On the server, finds the nearest walkable position.</summary>
public sealed partial class CalculateValidNavmeshPositionNode : SingleExecutionAbilityNode
{
    private const float SearchRadius = 100;

    [Field(Alias = "position")] public InputDataPort<Vector3> PositionData { get; set; } = new();

    [Field(Alias = "result")] public OutputDataPort<Vector3> ValidPositionData { get; set; } = OutputDataPort<Vector3>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsServer)
            return;

        var position = abilityInstance.GetData(PositionData);
        // If no point is found, the input goes out unchanged, so the result need not be walkable.
        abilityInstance.SetData(ValidPositionData, PhysicsHelper.GetRandomPointInNavMesh(position, out var valid, SearchRadius) ? valid : position);
    }
}
