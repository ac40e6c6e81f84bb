using System.Numerics;
using Game.Match.Movement;

namespace Game.Match.Abilities;

/// <summary>Pushes the player: on the server, for all sides from the next tick on, or at once wherever the ability runs.</summary>
public sealed partial class MovementForceNode : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    [Field] public InputDataPort<float> Force { get; set; } = new();

    [Field(Alias = "type")] public MovementForceType MovementForceType { get; set; }

    /// <summary>Each side pushes him from the tick in which he pressed, so that his own program need not wait for the server.</summary>
    [Field] public bool IsPredicted { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.MovementController.Exists())
            return;

        var force = abilityInstance.GetData(Direction) * abilityInstance.GetData(Force);
        if (IsPredicted)
            abilitySystem.MovementController.AddForce(force, AbilitySystem.GetStartTick(abilityInstance.GameInput), MovementForceType);
        else if (abilitySystem.IsServer)
            abilitySystem.MovementController.AddSyncForce(force, abilityInstance.Tick, MovementForceType);
    }
}
