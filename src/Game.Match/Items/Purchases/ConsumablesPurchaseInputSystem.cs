using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Asks the server to sell something; the answer comes from there.</summary>
[CarriesOut(InputType.MedKitPurchase)]
[CarriesOut(InputType.ConsumablePurchase)]
public sealed class ConsumablesPurchaseInputSystem : GameInputSystem<InventorySlotGameInput>
{
    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<ConsumablesPurchaseController>() is { } shop)
            shop.AddPurchase(Inventory, Input is MedKitPurchaseInput ? SkillCategory.MedKit : SkillCategory.Consumable);
    }
}
