using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the rat: it has fewer minions, but bigger and stronger ones.</summary>
public sealed partial class ChangeRatSpawnerPrimalInstinct : PrimalInstinct
{
    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    [Field] private int _maxRudy = 1;
    [Field] private float _rudyScale = 1.4f;
    [Field] private int _newMaxHealth = 2600;

    // Weapons of the big minions, which replace those of the usual minions.
    [Field] private BaseSkillBehaviour? _firstWeapon;
    [Field] private BaseSkillBehaviour? _secondWeapon;
    [Field] private BaseSkillBehaviour? _thirdWeapon;

    public override void Enable()
    {
        base.Enable();
        if (!IsServer || GetComponent<RatSpawnerController>() is not { } rats)
            return;

        rats.OnSpawnMinionCallback += Arm;
        rats.ResetMinions(_maxRudy, _rudyScale);
    }

    private void Arm(SceneObject rat)
    {
        if (rat.GetComponent<HealthController>() is not { } health || rat.GetComponent<GameInventoryController>() is not { } inventory)
            return;

        health.ForceSetMaxHealth(_newMaxHealth);
        inventory.FirstWeaponBehaviour = _firstWeapon;
        inventory.SecondWeaponBehaviour = _secondWeapon;
        inventory.ThirdWeaponBehaviour = _thirdWeapon;
        inventory.AddStartHandler(_ => Renew(inventory));
    }

    /// <summary>Adds the minion's present weapons again, so that they take the values of the new weapon behaviours.</summary>
    private static void Renew(GameInventoryController inventory)
    {
        foreach (var slot in Weapons)
        {
            if (inventory.GetSkillInSlot(slot) is { } weapon)
                inventory.AddSkill(weapon, out _);
        }
    }
}
