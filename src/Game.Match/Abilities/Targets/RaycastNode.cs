/*
 * Casts a single ray on entry and publishes whether it hit and which scene object the collider
 * belongs to. Both outputs are written on each entry, so a miss also clears the object left by an
 * earlier hit.
 */
using System.Numerics;
using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>Finds the first object in a direction.</summary>
public sealed partial class RaycastNode : SingleExecutionAbilityNode
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field(Alias = "position")] private InputDataPort<Vector3> _positionPort = new();
    [Field(Alias = "direction")] private InputDataPort<Vector3> _directionPort = new();
    [Field(Alias = "range")] private InputDataPort<float> _rangePort = new();
    [Field(Alias = "layer")] private InputDataPort<LayerMask> _collisionMask = new();
    [Field(Alias = "wasHit")] private OutputDataPort<bool> _outputWasHit = OutputDataPort<bool>.Unwired;
    [Field(Alias = "hit")] private OutputDataPort<SceneObject> _outputCollider = OutputDataPort<SceneObject>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        // The range is passed on unchanged; unlike in NearestObstacleDistanceNode, 0 is not
        // replaced by a long default.
        var wasHit = Physics.Raycast(
            abilityInstance.GetData(_positionPort),
            abilityInstance.GetData(_directionPort),
            out var hit,
            abilityInstance.GetData(_rangePort),
            abilityInstance.GetData(_collisionMask).Bits,
            TriggerQuery.Ignore);
        abilityInstance.SetData(_outputWasHit, wasHit);
        // The collider is read only after a hit, because a miss leaves no collider to ask for its
        // object.
        abilityInstance.SetData(_outputCollider, wasHit ? hit.Collider.SceneObject : null);
    }
}
