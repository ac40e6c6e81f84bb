namespace Game.Match.Abilities;

/// <summary>Lets the player be as fast in water as on land.</summary>
public sealed partial class IgnoreLakeChangeSpeedNode : SingleExecutionAbilityNode
{
    [Field(Alias = "value")] public InputDataPort<bool> IgnoreSpeedChange { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.MovementController.Exists())
            abilitySystem.MovementController.IgnoreLakeSpeedChange(abilityInstance.GetData(IgnoreSpeedChange));
    }
}
