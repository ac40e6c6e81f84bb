using System.Numerics;
using Game.Match.Movement;

namespace Game.Match.Abilities;

/// <summary>Pushes the player away from a place.</summary>
public sealed partial class ApplyKnockbackNode : SingleExecutionAbilityNode
{
    private const float ShortestDirection = 0.00001f;

    [Field] public InputDataPort<byte> Force { get; set; } = new();

    [Field] public InputDataPort<Vector3> Origin { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var way = abilitySystem.Transform.Position - abilityInstance.GetData(Origin);
        if (abilitySystem.MovementController.Exists() && way.Length() > ShortestDirection)
            abilitySystem.MovementController.AddForce(Vector3.Normalize(way) * abilityInstance.GetData(Force), abilityInstance.Tick + 1, MovementForceType.KnockBack);
    }
}
