using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Instincts;

/// <summary>An instinct that changes the values of its owner's special.</summary>
public abstract partial class SkillPrimalInstinct : PrimalInstinct, ISkillAdded
{
    private SkillProfile? _changed;

    public override void Enable()
    {
        base.Enable();
        if (IsServer && GetComponent<GameInventoryController>() is { } inventory)
            inventory.AddStartHandler(_ => Renew(inventory));
    }

    public void OnSkillAdded(BaseSkillBehaviour? behaviour, SkillProfile skillProfile)
    {
        if (!IsEnabled || skillProfile.Category != SkillCategory.Special || ReferenceEquals(skillProfile, _changed))
            return;

        _changed = skillProfile;
        Change(skillProfile.SkillData);
    }

    protected abstract void Change(NetworkData special);

    /// <summary>Adds the special again with its new values, so that clients receive them. It was added before the instinct was known.</summary>
    private static void Renew(GameInventoryController inventory)
    {
        if (inventory.GetSkillInSlot(InventorySlotType.Special) is { } special)
            inventory.AddSkill(special, out _);
    }
}
