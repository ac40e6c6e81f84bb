namespace Game.Match.Abilities;

/// <summary>On clients, makes the player's animal show the next part of the ability.</summary>
public sealed partial class UpdateAbilityGraphRendererStepNode : SingleExecutionAbilityNode
{
    [Field(Alias = "step")] public InputDataPort<int> StepIdData { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsClient)
            return;

        foreach (var shown in abilitySystem.SceneObject.GetComponentsInChildren<IAbilityGraphRendererStep>())
            shown.UpdateRendererStep(abilityInstance.GetData(StepIdData));
    }
}
