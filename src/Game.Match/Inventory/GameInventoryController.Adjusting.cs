using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <remarks>Cooldowns that specials, items and ability graphs change. They change their own side; the calls here change the owner's.</remarks>
public partial class GameInventoryController
{
    /// <summary>Makes a skill ready, on the server also for the owner.</summary>
    public void ResetCooldown(InventorySlotType slot)
    {
        if (GetSkillInSlot(slot) is not { } skill)
            return;

        skill.ResetUse();
        if (IsDedicatedServer)
            TargetRpcResetCooldown((int)slot);
    }

    /// <summary>Sets when a skill is ready. A special that decides its own cooldown then shows the time until there as a full one.</summary>
    public void SetTick(InventorySlotType slotType, int tick)
    {
        if (GetSkillInSlot(slotType) is not { } skill)
            return;

        skill.SetTick(tick);
        if (skill.Category != SkillCategory.Special || !IsDynamicCooldownSkill(skill))
            return;

        skill.SkillData.Set(-1, NetworkDataType.StartTick);
        skill.SetCooldownBasedOnNextAvailableTick();
    }

    /// <summary>Takes a share off what is left of some cooldowns.</summary>
    public void ApplyCooldownReductionOnSlots(float percentToReduce, List<InventorySlotType> slots)
    {
        foreach (var slot in slots)
            GetSkillInSlot(slot)?.ApplyCooldownReduction(percentToReduce);
    }

    /// <summary>Takes a share off what is left of the cooldowns of all weapons and the special.</summary>
    public void ApplyCooldownReduction(float percentToReduce)
    {
        ReduceSpecialCooldown(percentToReduce);
        foreach (var slot in WeaponSlots)
            GetSkillInSlot(slot)?.ApplyCooldownReduction(percentToReduce);
    }

    public void ReduceSpecialCooldown(float percentToReduce) => GetSkillInSlot(InventorySlotType.Special)?.ApplyCooldownReduction(percentToReduce);

    /// <summary>The same for both sides, with 255 for everything that is left.</summary>
    public void ReduceCooldownSpecialNode(byte percentToReduce)
    {
        if (!HasSkillInSlot(InventorySlotType.Special))
            return;

        var fraction = percentToReduce / 255f;
        ReduceSpecialCooldown(fraction);
        if (IsDedicatedServer)
            TargetRpcReduceSpecialCooldown(fraction);
    }

    public void SetSpecialCooldown(int nextAvailableTick) => GetSkillInSlot(InventorySlotType.Special)?.SetTick(nextAvailableTick);

    [ClientCall] public partial void RpcSetTick(InventorySlotType slot, int tick);

    [TargetCall] public partial void TargetRpcSetTick(NetworkConnection? connection, InventorySlotType slot, int tick);

    [TargetCall] public partial void TargetRpcReduceSpecialCooldown(float percentToReduce);

    [TargetCall] public partial void TargetRpcSetSpecialCooldown(int nextAvailableTick);

    [TargetCall(Channel = 2)] private partial void TargetRpcResetCooldown(int slot);

    private void OnRpcSetTick(InventorySlotType slot, int tick) => SetTick(slot, tick);

    private void OnTargetRpcSetTick(InventorySlotType slot, int tick) => SetTick(slot, tick);

    private void OnTargetRpcReduceSpecialCooldown(float percentToReduce) => ReduceSpecialCooldown(percentToReduce);

    private void OnTargetRpcSetSpecialCooldown(int nextAvailableTick) => SetSpecialCooldown(nextAvailableTick);

    private void OnTargetRpcResetCooldown(int slot) => ResetCooldown((InventorySlotType)slot);
}
