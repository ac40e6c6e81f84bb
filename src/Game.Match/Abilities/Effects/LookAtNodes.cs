using System.Numerics;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>On the server, turns the player; the clients follow.</summary>
public sealed partial class LookAtNode : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    /// <summary>Turn the player even while they cannot move.</summary>
    [Field(Alias = "force")] public InputDataPort<bool> ForcePort { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.Controller.Exists())
            abilitySystem.Controller.AdjustOrientation(abilityInstance.GetData(Direction).ToVector2(), abilityInstance.GetData(ForcePort));
    }
}

/// <summary>Turns the player towards a direction, only in this process.</summary>
public sealed partial class LookAtDirectionNode : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var direction = abilityInstance.GetData(Direction).ToDirection();
        if (direction != Vector3.Zero)
            abilitySystem.Transform.LookAt(abilitySystem.Transform.Position + direction);
    }
}

/// <summary>Turns the player towards a position, only in this process.</summary>
public sealed partial class LookAtPositionNode : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<Vector3> Position { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilitySystem.Transform.LookAt(abilityInstance.GetData(Position));
}
