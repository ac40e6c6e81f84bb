/*
 * Sits beside an inventory as a component and implements the interfaces through which the
 * inventory reports to its neighbours. Most calls become a line of text in Heard, so a test can
 * compare what happened and in which order with a plain list. It also answers the inventory's
 * questions about cooldowns with the Reduction that the test has set.
 */
using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Stickers;
using Game.Match.Weapons;

namespace Game.Match.Tests.Inventory;

/// <summary>Records the events of an inventory, and shortens cooldowns as the test wants.</summary>
public sealed partial class Witness : GameNetworkBehaviour, IInventory, ISkillAdded, ISkill, IAimWeapon, IShootable, ICooldownModifier, ISticker
{
    /// <summary>
    /// Lines stay in the order of the calls and are never cleared, so a test sees everything since
    /// the component was added.
    /// </summary>
    public List<string> Heard { get; } = [];

    /// <summary>
    /// Holds default values until the first use. Uses are kept here and leave no line in Heard.
    /// </summary>
    public (SkillProfile Skill, InventorySlotType Slot) LastUsed { get; private set; }

    public float Reduction { get; set; }

    /// <summary>
    /// A missing skill gives an empty name: "Bow&lt;" is a bow in an empty slot, "&lt;MedKit" a
    /// removed medkit.
    /// </summary>
    public void OnSkillAdded(SkillProfile? newSkill, SkillProfile? oldSkill) =>
        Heard.Add($"{FighterWorld.NameOf(newSkill)}<{FighterWorld.NameOf(oldSkill)}");

    public void OnSkillAdded(BaseSkillBehaviour? behaviour, SkillProfile skillProfile) => Heard.Add($"offered {FighterWorld.NameOf(skillProfile)}");

    public void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick) => LastUsed = (skillProfile, slot);

    public void UpdateWeapon(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate) => Heard.Add($"aims {slotType}");

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling) => Heard.Add("turns");

    public void StopAimRotation() => Heard.Add("rests");

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => Heard.Add($"shoots {category}");

    public void ShowSticker(string stickerType, short stickerDuration) => Heard.Add($"shows {stickerType}");

    /// <summary>
    /// The answer is the same for every slot and id, so a test needs to set just one number.
    /// </summary>
    public float GetCooldownReduction(InventorySlotType slot, int id) => Reduction;

    /// <summary>
    /// A reduction of 0.25 leaves three quarters of the cooldown, and 0 leaves it unchanged.
    /// </summary>
    public float ApplyCooldownReduction(InventorySlotType slot, int id, float cooldown) => cooldown * (1 - Reduction);
}
