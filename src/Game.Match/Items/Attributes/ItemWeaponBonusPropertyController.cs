using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Applies a player's weapon upgrades to each weapon that the player gets.</summary>
public sealed partial class ItemWeaponBonusPropertyController : BaseItemController, ISkillAdded
{
    private ItemWeaponPropertyData _properties = null!;

    public void OnSkillAdded(BaseSkillBehaviour? behaviour, SkillProfile skillProfile)
    {
        foreach (var key in ActiveKeys)
            _properties.Apply(key, skillProfile, Get(key));
    }

    /// <summary>Registers with the inventory at once, so that the player's first weapons are upgraded, too.</summary>
    protected override void AwakeCallback()
    {
        _properties = GameCore.Config.Find<ItemWeaponPropertyData>()!;
        if (GetComponent<GameInventoryController>() is { } inventory)
            inventory.RefreshSkillAddedObservers();
    }
}
