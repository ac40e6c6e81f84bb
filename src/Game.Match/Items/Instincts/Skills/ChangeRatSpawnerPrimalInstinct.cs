/*
 * Once enabled, the server resets the spawner to the new number and size of rats, and from then on
 * sets the maximum health of each rat that the spawner reports.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Gives the rat fewer friends, but big ones.</summary>
public sealed partial class ChangeRatSpawnerPrimalInstinct : PrimalInstinct
{
    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    [Field] private int _maxRudy = 1;
    [Field] private float _rudyScale = 1.4f;
    [Field] private int _newMaxHealth = 2600;

    public override void Enable()
    {
        base.Enable();
        if (!IsServer || GetComponent<RatSpawnerController>() is not { } rats)
            return;

        // Subscribes before the reset, so that a rat reported during the reset gets its new health
        // too.
        rats.OnSpawnMinionCallback += Arm;
        rats.ResetMinions(_maxRudy, _rudyScale);
    }

    private void Arm(SceneObject rat)
    {
        if (rat.GetComponent<HealthController>() is { } health)
            health.ForceSetMaxHealth(_newMaxHealth);
    }
}
