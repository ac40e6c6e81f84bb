using Game.Match.Abilities;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Inventory;

/// <summary>Decides whether the skills of an inventory can be used, and spends their charges.</summary>
/// <remarks>The owner's client predicts uses, and the server confirms or refuses them.</remarks>
[Reusable]
internal sealed partial class SkillUse(GameInventoryController inventory, SkillCooldowns cooldowns, SkillBufferMode bufferMode)
{
    /// <summary>Ticks before a skill is ready at which aiming may begin.</summary>
    private const int TicksToAimAhead = 10;

    private readonly List<ISkill> _observers = [];

    [Dependency] private partial GameCore Core { get; }

    private static int Tick => GameCore.Tick;

    public bool CanUse(InventorySlotType slot)
    {
        if (inventory.IsSlotLocked(slot) || bufferMode.IsActive || inventory.GetSkillInSlot(slot) is not { } skill || inventory.IsDynamicSkillInUse(skill)
            || inventory.LacksBush(slot) || inventory.IsTrapped(slot) || IsExhausted(skill))
            return false;

        return cooldowns.CheckForCharges(slot, Tick) > 0 || Tick >= bufferMode.DelayOf(slot) + skill.RemainingTimeFromLastUse;
    }

    /// <param name="slot">The slot to aim.</param>
    /// <param name="useAsBuffer">Ticks by which aiming may begin early while skills are delayed; below 1 for the slot's own value.</param>
    /// <param name="ignoreLocked">Whether to ignore locks.</param>
    public bool CanAim(InventorySlotType slot, int useAsBuffer, bool ignoreLocked)
    {
        if ((!ignoreLocked && inventory.IsSlotLocked(slot)) || inventory.GetSkillInSlot(slot) is not { } skill)
            return false;

        if (skill.SubCategory is SkillSubCategory.ChargedBite or SkillSubCategory.Pounce or SkillSubCategory.HideAndPounce
            || cooldowns.CheckForCharges(slot, Tick) > 0)
            return true;

        var next = skill.RemainingTimeFromLastUse;
        var buffer = useAsBuffer > 0 ? useAsBuffer : bufferMode.DelayOf(slot);
        return useAsBuffer < 1 && !bufferMode.IsActive ? next + buffer - TicksToAimAhead <= Tick : next - buffer <= Tick;
    }

    /// <summary>Ticks until the skill can be used; negative if it has been ready for some time.</summary>
    public int RemainingTicks(InventorySlotType slot)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return 0;

        var remaining = skill.RemainingTimeFromLastUse + bufferMode.DelayOf(slot) - Tick;
        return remaining > 0 || !bufferMode.IsActive ? remaining : Math.Max(bufferMode.EndTick - Tick, 0);
    }

    /// <summary>Ticks for which the next use has to wait for the previous one.</summary>
    public int GetDelay(InventorySlotType slot) => FindNextUse(slot, out _) is { } next ? next - Tick : 0;

    /// <inheritdoc cref="GetDelay"/>
    /// <remarks>Every call reserves a use, so that the next one has to wait longer.</remarks>
    public int ReserveUse(InventorySlotType slot)
    {
        if (FindNextUse(slot, out var data) is not { } next)
            return 0;

        data!.Set(next, NetworkDataType.NextUseTick);
        return next - Tick;
    }

    /// <summary>Spends a use of a slot's skill. On the owner's client this is a prediction until the server confirms it.</summary>
    /// <param name="slot">The skill's slot.</param>
    /// <param name="skillUsedTick">The tick of the use, as claimed by the player's client.</param>
    /// <param name="removeAfterUse">Whether the skill is used up and leaves the slot.</param>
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

    /// <summary>Spends the next use of a skill that is still on cooldown. The use after it comes a whole cooldown later.</summary>
    public void SpendComing(InventorySlotType slot, int skillUsedTick)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        var ready = Math.Max(skill.RemainingTimeFromLastUse, Tick);
        Spend(slot, skillUsedTick, removeAfterUse: false);
        if (inventory.HasCooldown(slot))
            skill.SetTick(ready + cooldowns.GetCooldownTicks(slot));
    }

    /// <summary>Corrects the client's prediction by the server's values.</summary>
    public void Confirm(InventorySlotType slot, int usedTick, short charges, float cooldownReduction)
    {
        // The use of an item is not predicted, so it has not been counted yet.
        if (slot != InventorySlotType.Special && !slot.IsWeapon())
            cooldowns.IncrementUsedSkillId(slot);

        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        if (charges == skill.SkillData.Get<byte>(NetworkDataType.MaxCharges))
            skill.Use(usedTick, charges, cooldownReduction, syncTickOnly: true);

        ForgoCooldown(skill);
    }

    /// <summary>Undoes a predicted use that the server refused. Hosts do not predict.</summary>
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

    /// <summary>Undoes the last use of a slot's skill. The server also notifies the owner's client.</summary>
    public void GiveBack(InventorySlotType slot)
    {
        if (inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        if (skill.SkillData.Has<short>(NetworkDataType.Cooldown))
        {
            // Each use is ready a whole cooldown after the one before it, so those that are still missing recharge as before.
            var ready = skill.RemainingTimeFromLastUse - cooldowns.GetCooldownTicks(slot);
            skill.ResetLastUse();
            skill.SetTick(Math.Min(ready, skill.RemainingTimeFromLastUse));
            cooldowns.CountReturned(slot);
        }

        skill.SetStart(0);
        if (GameInventoryController.IsDedicatedServer && inventory.IsConnectionReady)
            inventory.TargetRpcGiveBackUse(slot);
    }

    /// <summary>Whether the skill waits for the end of an earlier use, even if its cooldown was shortened meanwhile.</summary>
    private bool IsExhausted(SkillProfile skill) =>
        skill.HasAbilityGraph && inventory.GetComponent<AbilitySystem>() is { } abilities && abilities.IsExhausted(skill.AbilityGraphId);

    /// <summary>The tick of the next use; null for skills that need no delay between uses.</summary>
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

        // Nobody has used a skill before it was ready. Otherwise a client that dates back each use would wait less for the next one.
        if (skill.SkillData.Get<byte>(NetworkDataType.MaxCharges) <= 1)
            used = Math.Max(used, Math.Min(Tick, skill.RemainingTimeFromLastUse));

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
        // An observer may use another skill, which calls this method again. So each call uses a part of the list of its own.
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
