/*
 * Passes questions about charges, cooldown times and use counts on to _cooldowns, and those about
 * the wait for delayed slots on to _bufferMode. The methods keep no results of their own, so a
 * rule about either is changed in those two classes and not here. The wait runs from
 * SetInventoryToBufferMode, which also hands over the latency controller, and
 * ForceUnlockBufferMode ends it. In between, single slots can be given a delay, asked for it and
 * freed of it.
 */
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    /// <summary>
    /// Turns milliseconds into simulation ticks: 1000 ms * 0.02 is 20 ticks, so one tick lasts 50
    /// ms.
    /// </summary>
    internal const float TicksPerMillisecond = 0.02f;

    private readonly SkillCooldowns _cooldowns;
    private readonly SkillBufferMode _bufferMode = new();

    /// <summary>Called once when the wait is cut short.</summary>
    public Action? OnBufferModeForcedUnlocked { get => _bufferMode.OnForcedUnlock; set => _bufferMode.OnForcedUnlock = value; }

    public bool IsInventoryInBufferMode => _bufferMode.IsActive;

    /// <summary>The charges that a slot's skill has now.</summary>
    public short CheckForCharges(InventorySlotType slot) => CheckForCharges(slot, Tick);

    /// <inheritdoc cref="SkillCooldowns.CheckForCharges"/>
    public short CheckForCharges(InventorySlotType slot, int tick) => _cooldowns.CheckForCharges(slot, tick);

    /// <inheritdoc cref="SkillCooldowns.GetMaxCharges"/>
    public int GetMaxCharges(InventorySlotType slot) => _cooldowns.GetMaxCharges(slot);

    public bool HasCooldown(InventorySlotType slot) => _cooldowns.HasCooldown(slot);

    /// <inheritdoc cref="SkillCooldowns.GetCooldownTicks"/>
    public int GetCooldownTicks(InventorySlotType slot) => _cooldowns.GetCooldownTicks(slot);

    /// <inheritdoc cref="SkillCooldowns.GetCooldownReductionSum"/>
    public float GetCooldownReductionSum(InventorySlotType slot) => _cooldowns.GetCooldownReductionSum(slot);

    /// <inheritdoc cref="SkillCooldowns.GetSkillUsedId"/>
    public int GetSkillUsedId(InventorySlotType slot) => _cooldowns.GetSkillUsedId(slot);

    public void IncrementUsedSkillId(InventorySlotType slot) => _cooldowns.IncrementUsedSkillId(slot);

    /// <inheritdoc cref="SkillCooldowns.GetCooldownTimePercentLeft"/>
    public float GetCooldownTimePercentLeft(InventorySlotType slot) => _cooldowns.GetCooldownTimePercentLeft(slot);

    /// <inheritdoc cref="SkillCooldowns.GetActiveCooldownTimePercentLeft"/>
    public bool GetActiveCooldownTimePercentLeft(InventorySlotType slot, out float cooldownValue) =>
        _cooldowns.GetActiveCooldownTimePercentLeft(slot, out cooldownValue);

    /// <inheritdoc cref="SkillBufferMode.Begin"/>
    public void SetInventoryToBufferMode(int ticksToUnlock) => _bufferMode.Begin(ticksToUnlock, _latencyController);

    public void ForceUnlockBufferMode() => _bufferMode.End();

    /// <inheritdoc cref="SkillBufferMode.DelaySlot"/>
    public void AddBufferedTimeToSlot(InventorySlotType slotType, int time) => _bufferMode.DelaySlot(slotType, time);

    /// <summary>
    /// Only a delay above 0 counts, so a slot whose delay was set to 0 has no buffered time.
    /// </summary>
    public bool HasBufferedTime(InventorySlotType slotType) => _bufferMode.DelayOf(slotType) > 0;

    /// <summary>
    /// There is no separate removal: the delay is overwritten with 0, which HasBufferedTime reads
    /// as none.
    /// </summary>
    public void RemoveBufferedTimeFromSlot(InventorySlotType slotType) => _bufferMode.DelaySlot(slotType, 0);
}
