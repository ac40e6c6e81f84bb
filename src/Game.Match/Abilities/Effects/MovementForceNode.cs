using System.Numerics;
using Game.Match.Movement;
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Pushes the player: from the next tick on by order of the server, or at once in every process that runs the ability.</summary>
public sealed partial class MovementForceNode : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    [Field] public InputDataPort<float> Force { get; set; } = new();

    [Field(Alias = "type")] public MovementForceType MovementForceType { get; set; }

    /// <summary>
    /// Whether client and server both apply the force from the tick of the player's input, so that the client need not wait for the server.
    /// </summary>
    [Field] public bool IsPredicted { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.MovementController.Exists())
            return;

        var force = abilityInstance.GetData(Direction) * abilityInstance.GetData(Force);
        if (MovementForceType == MovementForceType.Dash)
            abilitySystem.SceneObject.Turn(force);

        if (IsPredicted)
            abilitySystem.MovementController.AddForce(force, AbilitySystem.GetStartTick(abilityInstance.GameInput), MovementForceType);
        else if (abilitySystem.IsServer)
            abilitySystem.MovementController.AddSyncForce(force, abilityInstance.Tick, MovementForceType);
    }
}
