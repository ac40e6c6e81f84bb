namespace Game.Match.Abilities;

/// <summary>On the server, keeps the player moving, or lets him rest again.</summary>
public sealed partial class SetPreventStandStillNode : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<bool> Enabled { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.MovementController.Exists())
            abilitySystem.MovementController.SetCannotStandStill(abilityInstance.GetData(Enabled));
    }
}
