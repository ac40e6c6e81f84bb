using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Inventory;

/// <summary>When the skills of an inventory are ready again, and how many charges they have.</summary>
/// <remarks>Both sides of a match must round alike, so times are worked out in single precision.</remarks>
[Reusable]
internal sealed partial class SkillCooldowns(GameInventoryController inventory)
{
    private const int ShortestCooldownInTicks = 20;
    private const float ShortestCooldownInMilliseconds = 1000;
    private const int NeverChecked = int.MinValue;

    private readonly int[] _lastTickCheck = new int[(int)InventorySlotType.FourthWeapon + 1];
    private readonly int[] _usedSkillId = new int[(int)InventorySlotType.FourthWeapon + 1];
    private ICooldownModifier[] _cooldownModifiers = [];
    private StatusSystem? _statusSystem;
    private StatusValue? _cooldownModifierStatusValue;
    private StatusValue? _specialCooldownModifierStatusValue;

    private static int Tick => GameCore.Tick;

    public void Setup()
    {
        _statusSystem = inventory.GetComponent<StatusSystem>();
        if (!GameCore.Enabled)
            return;

        _cooldownModifierStatusValue = GameCore.Config.GetStatusValue("CooldownModifierStatusValue");
        _specialCooldownModifierStatusValue = GameCore.Config.GetStatusValue("SpecialCooldownModifierStatusValue");
    }

    /// <summary>Finds the components that change cooldowns.</summary>
    public void FindModifiers() => _cooldownModifiers = inventory.GetComponents<ICooldownModifier>();

    /// <summary>Counts the charges of a slot's new skill from its beginning.</summary>
    public void Forget(InventorySlotType slot) => _lastTickCheck[(int)slot] = NeverChecked;

    /// <summary>Gives back the charges that were regained since the last question, and counts them.</summary>
    public short CheckForCharges(InventorySlotType slot, int tick)
    {
        if (inventory.GetSkillInSlot(slot)?.SkillData is not { } data)
            return 0;

        var charges = data.Get<short>(NetworkDataType.CurrentCharges);
        if (_lastTickCheck[(int)slot] >= tick)
            return charges;

        _lastTickCheck[(int)slot] = tick;
        var most = data.Get<byte>(NetworkDataType.MaxCharges);
        if (charges == most)
            return charges;

        var next = data.Get<int>(NetworkDataType.NextAvailableTick);
        var cooldown = GetCooldownTicks(slot);
        var regained = (int)MathF.Floor((tick - next) / (float)cooldown) + 1;
        if (regained < 1)
            return charges;

        // A skill without such a tick was just reset, however young the match is.
        charges = next == 0 ? most : (byte)Math.Min(charges + regained, most);
        if (charges < most)
            data.Set(tick + cooldown - (tick - next) % cooldown, NetworkDataType.NextAvailableTick);

        data.Set(charges, NetworkDataType.CurrentCharges);
        return charges;
    }

    /// <summary>How long a charge takes to come back, with everything that shortens it.</summary>
    public int GetCooldownTicks(InventorySlotType slot)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return 0;

        var cooldown = skill.SkillData.Get<short>(NetworkDataType.Cooldown) * GameInventoryController.TicksPerMillisecond;
        return (int)MathF.Max(ApplyCooldownReduction(slot, cooldown), ShortestCooldownInTicks);
    }

    public float ApplyCooldownReduction(InventorySlotType slot, float cooldown)
    {
        var id = GetSkillUsedId(slot);
        foreach (var modifier in _cooldownModifiers)
            cooldown = modifier.ApplyCooldownReduction(slot, id, cooldown);

        return cooldown * GetStatusFactor(slot);
    }

    /// <summary>The share of the cooldown that the next use is spared, as far as a second of it is left.</summary>
    public float GetCooldownReductionSum(InventorySlotType slot)
    {
        var sum = 0f;
        var id = GetSkillUsedId(slot);
        foreach (var modifier in _cooldownModifiers)
            sum += modifier.GetCooldownReduction(slot, id);

        sum += 1 - GetStatusFactor(slot);
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return sum;

        var cooldown = skill.SkillData.Get<short>(NetworkDataType.Cooldown);
        return cooldown > 0 ? MathF.Min(sum, 1 - ShortestCooldownInMilliseconds / cooldown) : 0;
    }

    /// <summary>Tells the uses of a slot apart.</summary>
    public int GetSkillUsedId(InventorySlotType slot) => _usedSkillId[(int)slot];

    public void IncrementUsedSkillId(InventorySlotType slot) => _usedSkillId[(int)slot]++;

    /// <summary>The share of the cooldown that is left; 1 while the skill is in use.</summary>
    public float GetCooldownTimePercentLeft(InventorySlotType slot)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return 0;

        return inventory.IsDynamicSkillInUse(skill)
            ? 1
            : Math.Max(skill.SkillData.Get<int>(NetworkDataType.NextAvailableTick) - Tick, 0) / (float)GetCooldownTicks(slot);
    }

    /// <summary>True while a skill runs that takes its time.</summary>
    /// <param name="slot">Where the skill is.</param>
    /// <param name="cooldownValue">The share of that time that has passed.</param>
    public bool GetActiveCooldownTimePercentLeft(InventorySlotType slot, out float cooldownValue)
    {
        cooldownValue = 1;
        var start = inventory.GetSkillInSlot(slot)?.SkillData.Get<int>(NetworkDataType.StartTick) ?? 0;
        var duration = GetSkillDuration(slot);
        if (start <= 0 || duration <= 0)
            return false;

        var passed = (Tick - start) / duration;
        cooldownValue = MathF.Min(passed, 1);
        return passed <= 1;
    }

    /// <summary>The ticks for which a skill runs, as this client sees it.</summary>
    public float GetSkillDuration(InventorySlotType slot) =>
        inventory.GetSkillInSlot(slot) is { } skill
            ? skill.SkillData.Get<short>(NetworkDataType.Duration) * GameInventoryController.TicksPerMillisecond - (Math.Clamp(GameCore.LatencyTicks, 1, 4) - 2)
            : 0;

    /// <summary>Makes a skill ready, on the server also for the owner.</summary>
    public void Reset(InventorySlotType slot)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        skill.ResetUse();
        if (GameInventoryController.IsDedicatedServer)
            inventory.TargetRpcResetCooldown((int)slot);
    }

    /// <summary>Sets when a skill is ready. A special that decides its own cooldown then shows the time until there as a full one.</summary>
    public void SetReady(InventorySlotType slot, int tick)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        skill.SetTick(tick);
        if (skill.Category != SkillCategory.Special || !GameInventoryController.IsDynamicCooldownSkill(skill))
            return;

        skill.SkillData.Set(-1, NetworkDataType.StartTick);
        skill.SetCooldownBasedOnNextAvailableTick();
    }

    /// <summary>Takes a share off what is left of the special's cooldown, on the server also for the owner.</summary>
    public void ShortenSpecial(float share)
    {
        if (inventory.GetSkillInSlot(InventorySlotType.Special) is not { } special)
            return;

        special.ApplyCooldownReduction(share);
        if (GameInventoryController.IsDedicatedServer)
            inventory.TargetRpcReduceSpecialCooldown(share);
    }

    /// <summary>By how much the owner's buffs stretch a slot's cooldown; 1 for not at all.</summary>
    private float GetStatusFactor(InventorySlotType slot)
    {
        var value = slot.IsWeapon() ? _cooldownModifierStatusValue : slot == InventorySlotType.Special ? _specialCooldownModifierStatusValue : null;
        return value.Exists() && _statusSystem.Exists() ? _statusSystem.GetValue(value) : 1;
    }
}
