using System.Numerics;
using Game.Match.Movement;

namespace Game.Match.Abilities;

/// <summary>On the server, pushes the player, on all sides from the next tick on.</summary>
public sealed partial class MovementForceNode : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    [Field] public InputDataPort<float> Force { get; set; } = new();

    [Field(Alias = "type")] public MovementForceType MovementForceType { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.MovementController.Exists())
            abilitySystem.MovementController.AddSyncForce(abilityInstance.GetData(Direction) * abilityInstance.GetData(Force), abilityInstance.Tick, MovementForceType);
    }
}
