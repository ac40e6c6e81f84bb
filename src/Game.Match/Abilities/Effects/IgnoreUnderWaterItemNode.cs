using Game.Match.Items;

namespace Game.Match.Abilities;

/// <summary>Stops a player with a diving item from diving, or allows it again.</summary>
public sealed partial class IgnoreUnderWaterItemNode()
    : HoldingPartNode<ItemWalkUnderWaterController>(static (item, value) => item.IgnoreUnderWaterItem(value), atRest: false, isCounted: false, onServerOnly: false)
{
    [Field(Alias = "isIgnored")] public InputDataPort<bool> IgnoreUnderWaterItemChange { get; set; } = new();

    protected override bool GetValue(IAbilityInstance abilityInstance) => abilityInstance.GetData(IgnoreUnderWaterItemChange);
}
