using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Inventory;

/// <summary>The cooldowns and charges of an inventory's skills.</summary>
/// <remarks>Client and server must round alike, so times are computed in single precision.</remarks>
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

    /// <summary>Resets the count of charges for a new skill in a slot.</summary>
    public void Forget(InventorySlotType slot) => _lastTickCheck[(int)slot] = NeverChecked;

    /// <summary>Adds the charge that a changed tick returns. This cannot wait, as the server's next message may change the tick again.</summary>
    public void CountReturned(InventorySlotType slot)
    {
        Forget(slot);
        CheckForCharges(slot, Tick);
    }

    /// <summary>Adds the charges regained since the last call, and returns the present number.</summary>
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

        // Tick 0 stands for a skill that was just reset, which has all its charges.
        charges = next == 0 ? most : (byte)Math.Min(charges + regained, most);
        if (charges < most)
            data.Set(tick + cooldown - (tick - next) % cooldown, NetworkDataType.NextAvailableTick);

        data.Set(charges, NetworkDataType.CurrentCharges);
        return charges;
    }

    /// <summary>Ticks in which a charge is regained, after all modifiers.</summary>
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

    /// <summary>The share by which modifiers shorten the cooldown of the next use, limited so that the shortest cooldown remains.</summary>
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

    /// <summary>The number of a slot's latest use, which tells its uses apart.</summary>
    public int GetSkillUsedId(InventorySlotType slot) => _usedSkillId[(int)slot];

    /// <summary>Sets the number of a slot's latest use, for a client that has not seen the earlier ones.</summary>
    public void ContinueAfter(InventorySlotType slot, int usedId) => _usedSkillId[(int)slot] = usedId;

    public void IncrementUsedSkillId(InventorySlotType slot) => _usedSkillId[(int)slot]++;

    /// <summary>The remaining share of the cooldown, from 0 to 1; 1 while the skill's effect lasts.</summary>
    public float GetCooldownTimePercentLeft(InventorySlotType slot)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return 0;

        return inventory.IsDynamicSkillInUse(skill)
            ? 1
            : Math.Max(skill.SkillData.Get<int>(NetworkDataType.NextAvailableTick) - Tick, 0) / (float)GetCooldownTicks(slot);
    }

    /// <summary>Whether a skill with a duration is active.</summary>
    /// <param name="slot">The skill's slot.</param>
    /// <param name="cooldownValue">The share of the duration that has passed, from 0 to 1.</param>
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

    /// <summary>The skill's duration in ticks, adjusted to this client's latency.</summary>
    public float GetSkillDuration(InventorySlotType slot) =>
        inventory.GetSkillInSlot(slot) is { } skill
            ? skill.SkillData.Get<short>(NetworkDataType.Duration) * GameInventoryController.TicksPerMillisecond - (Math.Clamp(GameCore.LatencyTicks, 1, 4) - 2)
            : 0;

    /// <summary>Makes a skill ready. The server also notifies the clients that show its button.</summary>
    public void Reset(InventorySlotType slot)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        skill.ResetUse();
        if (!GameInventoryController.IsDedicatedServer)
            return;

        foreach (var viewer in PlayerSpectatorController.FindViewers(inventory))
            inventory.TargetRpcResetCooldown(viewer, (int)slot);
    }

    /// <summary>Sets the tick at which a skill is ready. The display of a special with a dynamic cooldown then starts at a full cooldown.</summary>
    public void SetReady(InventorySlotType slot, int tick)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        skill.SetTick(tick);
        CountReturned(slot);
        if (skill.Category != SkillCategory.Special || !GameInventoryController.IsDynamicCooldownSkill(skill))
            return;

        skill.SkillData.Set(-1, NetworkDataType.StartTick);
        skill.SetCooldownBasedOnNextAvailableTick();
    }

    /// <summary>Shortens the special's remaining cooldown by a share. The server also notifies the clients that show its button.</summary>
    public void ShortenSpecial(float share)
    {
        if (inventory.GetSkillInSlot(InventorySlotType.Special) is not { } special)
            return;

        special.ApplyCooldownReduction(share);
        if (!GameInventoryController.IsDedicatedServer)
            return;

        foreach (var viewer in PlayerSpectatorController.FindViewers(inventory))
            inventory.TargetRpcReduceSpecialCooldown(viewer, share);
    }

    /// <summary>The factor by which the owner's statuses change a slot's cooldown; 1 for no change.</summary>
    private float GetStatusFactor(InventorySlotType slot)
    {
        var value = slot.IsWeapon() ? _cooldownModifierStatusValue : slot == InventorySlotType.Special ? _specialCooldownModifierStatusValue : null;
        return value.Exists() && _statusSystem.Exists() ? _statusSystem.GetValue(value) : 1;
    }
}
