using System.Numerics;
using Game.Match.Input;

namespace Game.Match.Abilities;

/// <summary>Keeps where the player is, how he is turned and where his input points.</summary>
public sealed partial class PlayerSnapshotNode : SingleExecutionAbilityNode
{
    [Field] public OutputDataPort<Vector3> Position { get; set; } = OutputDataPort<Vector3>.Unwired;

    [Field] public OutputDataPort<Vector3> Direction { get; set; } = OutputDataPort<Vector3>.Unwired;

    /// <summary>As long as the player pulled the stick.</summary>
    [Field] public OutputDataPort<Vector3> ShootDirection { get; set; } = OutputDataPort<Vector3>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var forward = abilitySystem.Transform.Forward;
        abilityInstance.SetData(Position, abilitySystem.Transform.Position);
        abilityInstance.SetData(Direction, forward);
        abilityInstance.SetData(ShootDirection, abilityInstance.GetAimedDirection());
    }
}
