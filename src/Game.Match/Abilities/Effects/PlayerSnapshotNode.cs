using System.Numerics;
using Game.Match.Input;

namespace Game.Match.Abilities;

/// <summary>Stores the player's position, rotation and input direction.</summary>
public sealed partial class PlayerSnapshotNode : SingleExecutionAbilityNode
{
    [Field] public OutputDataPort<Vector3> Position { get; set; } = OutputDataPort<Vector3>.Unwired;

    [Field] public OutputDataPort<Vector3> Direction { get; set; } = OutputDataPort<Vector3>.Unwired;

    /// <summary>Direction of the input. Its length is how far the player pushed the stick.</summary>
    [Field] public OutputDataPort<Vector3> ShootDirection { get; set; } = OutputDataPort<Vector3>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var forward = abilitySystem.Transform.Forward;
        abilityInstance.SetData(Position, abilitySystem.Transform.Position);
        abilityInstance.SetData(Direction, forward);
        abilityInstance.SetData(ShootDirection, abilityInstance.GetAimedDirection());
    }
}
