/*
 * Casts a single ray when the node is entered and writes the outcome to two output ports. The
 * inputs are read from the ability instance at that moment. The found flag is written for a hit
 * and for a miss, but the distance only for a hit, so a graph has to check the flag before it uses
 * the distance.
 */
using System.Numerics;
using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>Measures the distance to the nearest obstacle in a direction.</summary>
public sealed partial class NearestObstacleDistanceNode : SingleExecutionAbilityNode
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>
    /// Ray length in world units that stands in for "no limit", so obstacles beyond it are not
    /// found.
    /// </summary>
    private const float Farthest = 1000;

    [Field(Alias = "position")] public InputDataPort<Vector3> PositionData { get; set; } = new();

    [Field(Alias = "direction")] public InputDataPort<Vector3> DirectionData { get; set; } = new();

    /// <summary>Maximum distance in world units; 0 for no limit.</summary>
    [Field(Alias = "range")] public InputDataPort<float> MaxDistanceData { get; set; } = new();

    [Field(Alias = "layer")] public InputDataPort<LayerMask> CollisionLayerData { get; set; } = new();

    [Field(Alias = "triggers")] public TriggerQuery QueryTriggerInteraction { get; set; }

    [Field(Alias = "found")] public OutputDataPort<bool> FoundObstacleData { get; set; } = OutputDataPort<bool>.Unwired;

    /// <summary>Distance in world units. Keeps its old value if there is no obstacle.</summary>
    [Field(Alias = "distance")] public OutputDataPort<float> ObstacleDistanceData { get; set; } = OutputDataPort<float>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var range = abilityInstance.GetData(MaxDistanceData);
        // A range of 5 casts 5 units, while 0 and negative ranges cast the full 1000.
        var isFound = Physics.Raycast(
            abilityInstance.GetData(PositionData),
            abilityInstance.GetData(DirectionData),
            out var hit,
            range > 0 ? range : Farthest,
            abilityInstance.GetData(CollisionLayerData).Bits,
            QueryTriggerInteraction);
        abilityInstance.SetData(FoundObstacleData, isFound);
        if (isFound)
            abilityInstance.SetData(ObstacleDistanceData, hit.Distance);
    }
}
