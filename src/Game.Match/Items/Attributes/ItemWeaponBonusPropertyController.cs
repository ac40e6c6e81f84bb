using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Makes the weapons that its player takes up as good as he has made them.</summary>
public sealed partial class ItemWeaponBonusPropertyController : BaseItemController, ISkillAdded
{
    private ItemWeaponPropertyData _properties = null!;

    public void OnSkillAdded(BaseSkillBehaviour? behaviour, SkillProfile skillProfile)
    {
        foreach (var key in ActiveKeys)
            _properties.GetWeaponPropertyBonus(key).Apply(skillProfile, Get(key));
    }

    /// <summary>What the player begins with comes as soon as he is there.</summary>
    protected override void AwakeCallback()
    {
        _properties = GameCore.Config.Find<ItemWeaponPropertyData>()!;
        if (GetComponent<GameInventoryController>() is { } inventory)
            inventory.RefreshSkillAddedObservers();
    }
}
