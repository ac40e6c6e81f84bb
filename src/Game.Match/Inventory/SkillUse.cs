using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Inventory;

/// <summary>Whether the skills of an inventory can be used, and what a use costs.</summary>
/// <remarks>The owner's client spends uses ahead of the server, which confirms or refuses them.</remarks>
[Reusable]
internal sealed partial class SkillUse(GameInventoryController inventory, SkillCooldowns cooldowns, SkillBufferMode bufferMode)
{
    /// <summary>How many ticks before a skill is ready its aim may begin.</summary>
    private const int AimAhead = 10;

    private readonly List<ISkill> _observers = [];

    [Dependency] private partial GameCore Core { get; }

    private static int Tick => GameCore.Tick;

    public bool CanUse(InventorySlotType slot)
    {
        if (inventory.IsSlotLocked(slot) || bufferMode.IsActive || inventory.GetSkillInSlot(slot) is not { } skill || inventory.IsDynamicSkillInUse(skill) || inventory.LacksBush(slot))
            return false;

        return cooldowns.CheckForCharges(slot, Tick) > 0 || Tick >= bufferMode.DelayOf(slot) + skill.RemainingTimeFromLastUse;
    }

    /// <param name="slot">The slot to aim.</param>
    /// <param name="useAsBuffer">By how many ticks the aim may come early when skills wait; below 1 for the slot's own.</param>
    /// <param name="ignoreLocked">Aim in spite of locks.</param>
    public bool CanAim(InventorySlotType slot, int useAsBuffer, bool ignoreLocked)
    {
        if ((!ignoreLocked && inventory.IsSlotLocked(slot)) || inventory.GetSkillInSlot(slot) is not { } skill)
            return false;

        if (skill.SubCategory is SkillSubCategory.ChargedBite or SkillSubCategory.Pounce or SkillSubCategory.HideAndPounce
            || cooldowns.CheckForCharges(slot, Tick) > 0)
            return true;

        var next = skill.RemainingTimeFromLastUse;
        var buffer = useAsBuffer > 0 ? useAsBuffer : bufferMode.DelayOf(slot);
        return useAsBuffer < 1 && !bufferMode.IsActive ? next + buffer - AimAhead <= Tick : next - buffer <= Tick;
    }

    /// <summary>Ticks until the skill can be used; negative when it could have been before.</summary>
    public int RemainingTicks(InventorySlotType slot)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return 0;

        var remaining = skill.RemainingTimeFromLastUse + bufferMode.DelayOf(slot) - Tick;
        return remaining > 0 || !bufferMode.IsActive ? remaining : Math.Max(bufferMode.EndTick - Tick, 0);
    }

    /// <summary>Ticks by which the next use has to wait for the one before.</summary>
    public int GetDelay(InventorySlotType slot) => FindNextUse(slot, out _) is { } next ? next - Tick : 0;

    /// <inheritdoc cref="GetDelay"/>
    /// <remarks>Each question reserves a use.</remarks>
    public int ReserveUse(InventorySlotType slot)
    {
        if (FindNextUse(slot, out var data) is not { } next)
            return 0;

        data!.Set(next, NetworkDataType.NextUseTick);
        return next - Tick;
    }

    /// <summary>Spends a use of a slot's skill. On the owner's client that is a guess until the server has done the same.</summary>
    /// <param name="slot">Where the skill is.</param>
    /// <param name="skillUsedTick">When the player used it, as the player says.</param>
    /// <param name="removeAfterUse">There is nothing left of it.</param>
    public void Spend(InventorySlotType slot, int skillUsedTick, bool removeAfterUse)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        cooldowns.IncrementUsedSkillId(slot);
        var reduction = cooldowns.GetCooldownReductionSum(slot);
        if (GameCore.IsClient && (skill.IsCancellable || skill.IsChanneling))
            skill.SetStart(Tick);

        if (GameCore.IsServer)
            SpendOnServer(slot, skill, skillUsedTick, reduction, removeAfterUse);
        else
            skill.Use(Tick, cooldowns.CheckForCharges(slot, Tick), reduction, syncTickOnly: false);
    }

    /// <summary>Spends the use that a slot does not have yet; the one after it comes a whole cooldown later.</summary>
    public void SpendComing(InventorySlotType slot, int skillUsedTick)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        var ready = Math.Max(skill.RemainingTimeFromLastUse, Tick);
        Spend(slot, skillUsedTick, removeAfterUse: false);
        if (inventory.HasCooldown(slot))
            skill.SetTick(ready + cooldowns.GetCooldownTicks(slot));
    }

    /// <summary>Corrects the client's guess.</summary>
    public void Confirm(InventorySlotType slot, int usedTick, short charges, float cooldownReduction)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        if (charges == skill.SkillData.Get<byte>(NetworkDataType.MaxCharges))
            skill.Use(usedTick, charges, cooldownReduction, syncTickOnly: true);

        ForgoCooldown(skill);
    }

    /// <summary>Takes back a use that the server refused. A host never uses skills ahead of itself.</summary>
    public void TakeBack(InventorySlotType slot, NetworkErrorType error)
    {
        if (GameCore.IsServer || error != NetworkErrorType.CantUse)
            return;

        if (slot == InventorySlotType.Special)
        {
            foreach (var begun in inventory.SceneObject.Each<IInterruptible>())
                begun.Interrupt();
        }

        GiveBack(slot);
    }

    /// <summary>Undoes the last use of a slot's skill, on the server also for the owner.</summary>
    public void GiveBack(InventorySlotType slot)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        if (skill.SkillData.Has<short>(NetworkDataType.Cooldown))
            skill.ResetLastUse();

        skill.SetStart(0);
        if (GameInventoryController.IsDedicatedServer && inventory.IsConnectionReady)
            inventory.TargetRpcGiveBackUse(slot);
    }

    /// <summary>The tick of the next use; none for a skill whose uses need no distance.</summary>
    private int? FindNextUse(InventorySlotType slot, out NetworkData? data)
    {
        data = inventory.GetSkillInSlot(slot)?.SkillData;
        if (data == null || data.Get<byte>(NetworkDataType.MaxCharges) <= 1 || !data.TryGet(NetworkDataType.LastUseTick, out int lastUse))
            return null;

        return Math.Max(Tick, Math.Max(data.Get<int>(NetworkDataType.NextUseTick), lastUse)
            + GameCore.ToTicks(data.Get<short>(NetworkDataType.DelayBetweenCharges))
            + GameCore.ToTicks(data.Get<short>(NetworkDataType.SkillTotalDuration)));
    }

    private void SpendOnServer(InventorySlotType slot, SkillProfile skill, int skillUsedTick, float reduction, bool removeAfterUse)
    {
        var used = Tick - (int)Math.Clamp((long)Tick - skillUsedTick, 0, GameCoreConstants.MaxTicksClaimed);
        var charges = cooldowns.CheckForCharges(slot, used);
        skill.Use(used, charges, reduction, syncTickOnly: false);
        if (GameInventoryController.IsDedicatedServer && inventory.IsConnectionReady)
            inventory.TargetRpcSyncUseSkill(slot, used, charges, reduction);

        if (removeAfterUse)
            inventory.RemoveSkillInSlot(slot);

        ForgoCooldown(skill);
        Tell(skill, slot, skillUsedTick);
    }

    private void Tell(SkillProfile skill, InventorySlotType slot, int skillUsedTick)
    {
        // Who hears of a use may use another skill, so each use has its own part of the list.
        var first = _observers.Count;
        inventory.SceneObject.GetComponents(_observers);
        var end = _observers.Count;
        for (var i = first; i < end; i++)
            _observers[i].OnSkillUsed(skill, slot, skillUsedTick);

        _observers.RemoveRange(first, end - first);
    }

    private void ForgoCooldown(SkillProfile skill)
    {
        if (Core.CurrentRuleset.DisableSkillsCooldown)
            skill.ResetUse();
    }
}
