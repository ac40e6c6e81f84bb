using System.Numerics;
using Game.Match.Movement;

namespace Game.Match.Abilities;

/// <summary>On the server, pushes players away from a place, on all sides.</summary>
public sealed partial class ApplyKnockbackCallbackNode : ConditionalExecutionCallbackNode
{
    private const float ShortestDirection = 0.00001f;

    [Field] public InputDataPort<byte> Force { get; set; } = new();

    [Field] public InputDataPort<Vector3> Origin { get; set; } = new();

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        if (!origin.AbilitySystemObject.IsServer || !target.PlayerController.Exists() || target.PlayerController.GetComponent<MovementController>() is not { } movement)
            return;

        var way = movement.Transform.Position - origin.GetData(Origin);
        if (way.Length() > ShortestDirection)
            movement.AddSyncForce(Vector3.Normalize(way) * origin.GetData(Force), origin.Tick, MovementForceType.KnockBack);
    }
}
