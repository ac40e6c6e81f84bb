using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Reporting;

namespace Game.Match.Inventory;

/// <summary>Gives a client access to the inventory of the player that it follows: its own player, or one that it watches.</summary>
/// <remarks>
/// Queries also work while there is no player to follow. Actions that need an owner are only possible with the client's own player.
/// </remarks>
public sealed partial class GameInventoryHolder : NetworkBehaviourHolder<GameInventoryController>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial GameCore Core { get; }

    /// <summary>Key of the counter for skills collected in a match, which survives a reconnect.</summary>
    public const string CollectedCounter = "WeaponCounter";

    /// <summary>Raised with the new and the previous med-kit of a slot; either may be null.</summary>
    public event Action<SkillProfile?, SkillProfile?>? OnAddOrUseMedKit;

    /// <summary>Raised with the new and the previous consumable of a slot; either may be null.</summary>
    public event Action<SkillProfile?, SkillProfile?>? OnAddOrUseConsumable;

    public int GetCooldownTicks(InventorySlotType slot) => IsReady(out var held) ? held.GetCooldownTicks(slot) : 0;

    /// <summary>The cooldown of a slot in seconds.</summary>
    public float GetCooldownTime(InventorySlotType slot) => GetCooldownTicks(slot) / (float)GameConstants.TicksPerSecond;

    public bool HasSkillInSlot(InventorySlotType slot) => IsReady(out var held) && held.HasSkillInSlot(slot);

    public bool TryGetSkillInSlot(InventorySlotType slot, [NotNullWhen(true)] out SkillProfile? skillProfile)
    {
        skillProfile = IsReady(out var held) ? held.GetSkillInSlot(slot) : null;
        return skillProfile != null;
    }

    public SkillProfile? GetSkillProfileInSlot(InventorySlotType slot) => IsAlive(out var held) ? held.GetSkillInSlot(slot) : null;

    public bool CanCancelSkillInSlotByStartMoving(InventorySlotType slot) => IsOwn(out var held) && held.CanCancelSkillInSlotByStartMoving(slot);

    public bool CanCancelSkillInSlot(InventorySlotType slot) => IsOwn(out var held) && held.CanCancelSkill(slot);

    public bool CanUseSkillInSlot(InventorySlotType slot) => IsOwn(out var held) && held.CanUseSkill(slot);

    public bool CanAimSkillInSlot(InventorySlotType slot) => IsOwn(out var held) && held.CanAimSkill(slot);

    public bool IsAimShootSkill(InventorySlotType slot) => IsOwn(out var held) && held.IsAimShootSkill(slot);

    public bool IsDynamicAimSkill(InventorySlotType slot) => IsOwn(out var held) && held.IsDynamicAimSkill(slot);

    /// <summary>Ticks until the skill is ready; negative if it has been ready for some time.</summary>
    public int RemainingTimeToUseSkill(InventorySlotType slot) => IsReady(out var held) ? held.RemainingTimeToUseSkill(slot) : 0;

    public int GetNumberOfCharges(InventorySlotType slot) => IsReady(out var held) ? held.CheckForCharges(slot) : 0;

    public int GetMaxCharges(InventorySlotType slot) => IsReady(out var held) ? held.GetMaxCharges(slot) : 1;

    public float GetCooldownTimePercentLeft(InventorySlotType slot) => IsAlive(out var held) ? held.GetCooldownTimePercentLeft(slot) : 0;

    public bool GetActiveCooldownTimePercentLeft(InventorySlotType slot, out float cooldownValue)
    {
        cooldownValue = 1;
        return IsAlive(out var held) && held.GetActiveCooldownTimePercentLeft(slot, out cooldownValue);
    }

    public bool IsSlotLocked(InventorySlotType slot) => IsAlive(out var held) && held.IsSlotLocked(slot);

    public bool IsHealSkillLocked() => IsAlive(out var held) && held.IsHealSkillLocked(Tick);

    /// <summary>Whether the player agreed to exchange the skill in the slot.</summary>
    public bool GetInventoryForceExchange(InventorySlotType slot) => IsAlive(out var held) && held.InventoryForceExchange(slot);

    /// <summary>Whether the skill in the slot can be exchanged for the one that the player stands on.</summary>
    public bool GetInventoryPossibleExchange(InventorySlotType slot) => IsAlive(out var held) && held.InventoryPossibleExchange(slot);

    public void ForceInventoryExchange(InventorySlotType slot)
    {
        if (IsAlive(out var held))
            held.ForceInventoryExchange(slot);
    }

    public List<SkillCategory> GetAvailableWeapons() => IsAlive(out var held) ? held.GetAvailableWeaponList() : [];

    public bool TryUpdateStickers(string[] currentStickers) => IsReady(out var held) && held.TryUpdateStickers(currentStickers);

    protected override void OnBehaviourStart()
    {
        if (!IsLocal)
            return;

        // After watching another player, the holder gets an inventory back to which it has subscribed already.
        var inventory = Behaviour!;
        inventory.OnAddNewSkill -= OnAddSkill;
        inventory.OnAddNewSkill += OnAddSkill;
        inventory.OnFourthWeaponAdded -= RedoStartCallbacks;
        inventory.OnFourthWeaponAdded += RedoStartCallbacks;
    }

    private void OnAddSkill(SkillProfile? newSkill, SkillProfile? oldSkill)
    {
        switch ((newSkill ?? oldSkill)?.Category)
        {
            case SkillCategory.MedKit:
                OnAddOrUseMedKit?.Invoke(newSkill, oldSkill);
                break;
            case SkillCategory.Consumable:
                OnAddOrUseConsumable?.Invoke(newSkill, oldSkill);
                break;
        }

        if (newSkill is { Category: not SkillCategory.Special } && Behaviour.Exists())
            Report(newSkill, Behaviour.Transform.Position);
    }

    private void Report(SkillProfile skill, Vector3 position)
    {
        var counters = Analytics.Counters;
        counters.IncrementCounter(CollectedCounter);
        Analytics.Send(new Collected(
            Core.Client?.MatchId ?? "",
            skill.Category,
            skill.Rarity,
            new Vector2(position.X, position.Z),
            Tick / (float)GameConstants.TicksPerSecond,
            counters.GetInt(CollectedCounter, 0)));
    }

    private bool IsAlive([NotNullWhen(true)] out GameInventoryController? held)
    {
        held = Behaviour;
        return held.Exists();
    }

    private bool IsReady([NotNullWhen(true)] out GameInventoryController? held) => IsAlive(out held) && IsStarted;

    private bool IsOwn([NotNullWhen(true)] out GameInventoryController? held) => IsAlive(out held) && IsLocal;

    [AnalyticsEvent("DroppableCollectAction")]
    private sealed record Collected(string MatchId, SkillCategory WeaponName, SkillRarity Rarity, Vector2 Position, float MatchTime, int NumberOfDropsCollected);
}
