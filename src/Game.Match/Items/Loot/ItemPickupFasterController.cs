/*
 * Shortens weapon and consumable pickup times by the wearer's two item shares through PickupTime,
 * and has the inventory refresh its pickup boost observers at the start, so the wearer needs a
 * GameInventoryController.
 */
using Game.Match.Inventory;

namespace Game.Match.Items;

/// <summary>Lets its wearer pick things up faster.</summary>
[ItemAttr(Consumable, Weapon)]
public sealed partial class ItemPickupFasterController : BaseItemController, IPickupBoost
{
    private const string Consumable = "pickup_speed_consumable";
    private const string Weapon = "pickup_speed_weapon";

    public int BoostPickupWeaponSpeed(int ticks) => PickupTime.Shorten(ticks, Get(Weapon));

    public int BoostPickupConsumableSpeed(int ticks) => PickupTime.Shorten(ticks, Get(Consumable));

    protected override void StartCallback() => GetComponent<GameInventoryController>()!.RefreshPickupBoostObservers();
}
