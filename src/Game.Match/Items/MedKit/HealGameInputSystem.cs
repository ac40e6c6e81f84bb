/*
 * Heals on the server by the percentage in the med-kit's skill data, then uses up the kit on
 * whichever side runs the logic. PreValidate and Validate both add GenericValidate to the base
 * checks, and a failed input is refused.
 */
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Uses the first med-kit in the inventory, whatever slot the input names.</summary>
[CarriesOut(InputType.Heal)]
public sealed class HealGameInputSystem : GameInputSystem<HealGameInput>
{
    public override bool SpendsUse => true;

    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && GenericValidate();

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && GenericValidate();

    public override void Fail() => Refuse();

    public override void ExecuteLogic()
    {
        if (Inventory.GetAnySkillProfile(SkillCategory.MedKit) is not { } kit)
            return;

        if (IsServer)
            Health.HealPercent(kit.Skill.SkillData.Get<short>(NetworkDataType.Heal), ChangeHealthOrigin.HealConsumable, force: false);

        Inventory.UseSkillInSlot(kit.Slot, Tick, removeAfterUse: true);
    }

    /// <summary>
    /// The slot that the input names only has to be filled. Players at full health are turned down,
    /// so they do not spend a kit for nothing.
    /// </summary>
    private bool GenericValidate() =>
        Inventory.HasSkillInSlot(Input.SlotType) && !Inventory.IsHealSkillLocked(Tick) && !Health.IsDead() && Health.CurrentHealth < Health.MaxHealth;
}
