/*
 * Turns either purchase input into one AddPurchase call on the server: Setup stores the category
 * that fits the input's type, so it must run before ExecuteLogic, which does nothing if the player
 * has no ConsumablesPurchaseController.
 */
using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Handles a purchase on the server, which sends the answer.</summary>
[CarriesOut(InputType.MedKitPurchase)]
[CarriesOut(InputType.ConsumablePurchase)]
public sealed class ConsumablesPurchaseInputSystem : GameInputSystem, ICarriesOut<MedKitPurchaseInput>, ICarriesOut<ConsumablePurchaseInput>
{
    private SkillCategory _wanted;

    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<ConsumablesPurchaseController>() is { } shop)
            shop.AddPurchase(Inventory, _wanted);
    }

    public void Setup(MedKitPurchaseInput input) => _wanted = SkillCategory.MedKit;

    public void Setup(ConsumablePurchaseInput input) => _wanted = SkillCategory.Consumable;
}
