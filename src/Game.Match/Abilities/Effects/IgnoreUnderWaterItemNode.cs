using Game.Match.Items;

namespace Game.Match.Abilities;

/// <summary>Keeps a player who could dive at the surface, or lets him dive again.</summary>
public sealed partial class IgnoreUnderWaterItemNode : SingleExecutionAbilityNode
{
    [Field(Alias = "isIgnored")] public InputDataPort<bool> IgnoreUnderWaterItemChange { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilitySystem.GetComponent<ItemWalkUnderWaterController>()?.IgnoreUnderWaterItem(abilityInstance.GetData(IgnoreUnderWaterItemChange));
}
