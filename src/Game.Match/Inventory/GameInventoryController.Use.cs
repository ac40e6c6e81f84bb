using Engine.Network;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    /// <summary>How many ticks before a skill is ready its aim may begin.</summary>
    private const int AimAhead = 10;

    private readonly List<ISkill> _skillObservers = [];

    public bool CanUseSkill(InventorySlotType slotType)
    {
        if (IsSlotLocked(slotType) || IsInventoryInBufferMode || GetSkillInSlot(slotType) is not { } skill || IsDynamicSkillInUse(skill))
            return false;

        return CheckForCharges(slotType) > 0 || Tick >= _bufferMode.DelayOf(slotType) + skill.RemainingTimeFromLastUse;
    }

    /// <summary>Asks for the first slot that accepts such a skill.</summary>
    public bool CanUseSkill(SkillProfile skillProfile) =>
        GetSlotsWithCategory(skillProfile.Category) is [var slot, ..] && CanUseSkill(slot);

    /// <param name="slotType">The slot to aim.</param>
    /// <param name="useAsBuffer">By how many ticks the aim may come early when skills wait; below 1 for the slot's own.</param>
    /// <param name="ignoreLocked">Aim in spite of locks.</param>
    public bool CanAimSkill(InventorySlotType slotType, int useAsBuffer = -1, bool ignoreLocked = false)
    {
        if ((!ignoreLocked && IsSlotLocked(slotType)) || GetSkillInSlot(slotType) is not { } skill)
            return false;

        if (skill.SubCategory is SkillSubCategory.ChargedBite or SkillSubCategory.Pounce or SkillSubCategory.HideAndPounce || CheckForCharges(slotType) > 0)
            return true;

        var next = skill.RemainingTimeFromLastUse;
        var buffer = useAsBuffer > 0 ? useAsBuffer : _bufferMode.DelayOf(slotType);
        return useAsBuffer < 1 && !IsInventoryInBufferMode ? next + buffer - AimAhead <= Tick : next - buffer <= Tick;
    }

    /// <summary>Ticks until the skill can be used; negative when it could have been before.</summary>
    public int RemainingTimeToUseSkill(InventorySlotType slotType)
    {
        if (GetSkillInSlot(slotType) is not { } skill)
            return 0;

        var remaining = skill.RemainingTimeFromLastUse + _bufferMode.DelayOf(slotType) - Tick;
        return remaining > 0 || !IsInventoryInBufferMode ? remaining : Math.Max(_bufferMode.EndTick - Tick, 0);
    }

    /// <summary>Ticks by which the next use has to wait for the one before. Each question reserves a use.</summary>
    public int GetSlotPossibleDelay(InventorySlotType slotType)
    {
        if (GetSkillInSlot(slotType)?.SkillData is not { } data
            || data.Get<byte>(NetworkDataType.MaxCharges) <= 1
            || !data.TryGet(NetworkDataType.LastUseTick, out int lastUse))
            return 0;

        var next = Math.Max(data.Get<int>(NetworkDataType.NextUseTick), lastUse)
            + ToTicks(data.Get<short>(NetworkDataType.DelayBetweenCharges))
            + ToTicks(data.Get<short>(NetworkDataType.SkillTotalDuration));
        next = Math.Max(next, Tick);
        data.Set(next, NetworkDataType.NextUseTick);
        return next - Tick;
    }

    public bool CanCancelSkill(InventorySlotType slot) => GetSkillInSlot(slot) is { IsCancellable: true };

    public bool IsChanneling(InventorySlotType slot) => GetSkillInSlot(slot) is { IsChanneling: true };

    public bool CanCancelSkillInSlotByStartMoving(InventorySlotType slot) => GetSkillInSlot(slot) is { IsCancellableByMovement: true };

    /// <summary>The slot's skill shoots while it is aimed.</summary>
    public bool IsAimShootSkill(InventorySlotType slot) =>
        GetSkillInSlot(slot) is { } skill && GetWeaponStyle(skill.Category) == SkillCategory.MachineGun;

    /// <summary>The player chooses angle, range or radius together with the direction.</summary>
    public bool IsDynamicAimSkill(InventorySlotType slot) =>
        GetSkillInSlot(slot) is { SkillAimType: SkillAimType.DynamicAngle or SkillAimType.DynamicRange or SkillAimType.DynamicRadius };

    public bool IsJoystickEnabledSkill(InventorySlotType slot) =>
        slot.IsWeapon()
        || (slot is not (InventorySlotType.FirstMedKit or InventorySlotType.SecondMedKit) && GetSkillInSlot(slot) is { IsJoystickEnabled: true });

    /// <summary>Spends a use of a slot's skill. On the owner's client that is a guess until the server has done the same.</summary>
    /// <param name="slot">Where the skill is.</param>
    /// <param name="skillUsedTick">When the player used it, as the player says.</param>
    /// <param name="removeAfterUse">There is nothing left of it.</param>
    public void UseSkillInSlot(InventorySlotType slot, int skillUsedTick, bool removeAfterUse = false)
    {
        if (GetSkillInSlot(slot) is not { } skill)
            return;

        IncrementUsedSkillId(slot);
        var reduction = GetCooldownReductionSum(slot);
        if (GameCore.IsClient && (skill.IsCancellable || skill.IsChanneling))
            skill.SetStart(Tick);

        if (GameCore.IsServer)
            UseOnServer(slot, skill, skillUsedTick, reduction, removeAfterUse);
        else
            skill.Use(Tick, CheckForCharges(slot), reduction, syncTickOnly: false);
    }

    /// <summary>Spends the use that a slot does not have yet; the one after it comes a whole cooldown later.</summary>
    public void UseComingSkillInSlot(InventorySlotType slot, int skillUsedTick)
    {
        if (GetSkillInSlot(slot) is not { } skill)
            return;

        var ready = Math.Max(skill.RemainingTimeFromLastUse, Tick);
        UseSkillInSlot(slot, skillUsedTick);
        if (HasCooldown(slot))
            skill.SetTick(ready + GetCooldownTicks(slot));
    }

    [TargetCall(Channel = 2)] private partial void TargetRpcSyncUseSkill(InventorySlotType slotType, int usedTick, short charges, float cooldownReduction);

    private void UseOnServer(InventorySlotType slot, SkillProfile skill, int skillUsedTick, float reduction, bool removeAfterUse)
    {
        var used = Tick - (int)Math.Clamp((long)Tick - skillUsedTick, 0, GameCoreConstants.MaxTicksClaimed);
        var charges = CheckForCharges(slot, used);
        skill.Use(used, charges, reduction, syncTickOnly: false);
        if (IsDedicatedServer && ConnectionReady)
            TargetRpcSyncUseSkill(slot, used, charges, reduction);

        if (removeAfterUse)
            RemoveSkillInSlot(slot);

        ForgoCooldown(skill);
        TellOfUse(skill, slot, skillUsedTick);
    }

    private void TellOfUse(SkillProfile skill, InventorySlotType slot, int skillUsedTick)
    {
        // Who hears of a use may use another skill, so each use has its own part of the list.
        var first = _skillObservers.Count;
        SceneObject.GetComponents(_skillObservers);
        var end = _skillObservers.Count;
        for (var i = first; i < end; i++)
            _skillObservers[i].OnSkillUsed(skill, slot, skillUsedTick);

        _skillObservers.RemoveRange(first, end - first);
    }

    private void OnTargetRpcSyncUseSkill(InventorySlotType slotType, int usedTick, short charges, float cooldownReduction)
    {
        if (GetSkillInSlot(slotType) is not { } skill)
            return;

        if (charges == skill.SkillData.Get<byte>(NetworkDataType.MaxCharges))
            skill.Use(usedTick, charges, cooldownReduction, syncTickOnly: true);

        ForgoCooldown(skill);
    }

    private static void ForgoCooldown(SkillProfile skill)
    {
        if (Core.CurrentRuleset.DisableSkillsCooldown)
            skill.ResetUse();
    }

    /// <summary>Takes back a use that the server refused. A host never uses skills ahead of itself.</summary>
    private void SlotErrorHandler(InventorySlotType slotType, NetworkErrorType error)
    {
        if (!ClientOnly() || GameCore.IsServer || error != NetworkErrorType.CantUse || GetSkillInSlot(slotType) is not { } skill)
            return;

        if (skill.SkillData.Has<short>(NetworkDataType.Cooldown))
            skill.ResetLastUse();

        skill.SetStart(0);
    }
}
