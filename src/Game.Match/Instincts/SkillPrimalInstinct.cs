using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Instincts;

/// <summary>An instinct that changes the numbers of its owner's special.</summary>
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

    /// <summary>The special was there before its owner was known, and clients have to hear of the change.</summary>
    private static void Renew(GameInventoryController inventory)
    {
        if (inventory.GetSkillInSlot(InventorySlotType.Special) is { } special)
            inventory.AddSkill(special, out _);
    }
}
