/*
 * Describes a dropped item to the infrared view, which shows it through walls. IsDataValid applies
 * the same eligibility test as picking up, but with isHere false, since the viewer need not stand
 * on the item.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Drops;

public partial class DroppableController : IInfraredData
{
    public bool IsPlayer() => false;

    public bool IsGuard() => false;

    public float GetHealthPercentage() => 0;

    public Vector3 GetPosition() => Transform.Position;

    /// <summary>
    /// Without a skill profile, the result holds default values instead of being null, so callers
    /// can read it at any time.
    /// </summary>
    public InfraredProfile GetProfile() =>
        SkillProfile is { } skill ? new InfraredProfile("", skill.Category, skill.SubCategory, skill.Rarity) : new InfraredProfile("", default, default, default);

    /// <summary>Only med-kits and better weapons are shown through walls, and only to players who can take them.</summary>
    public bool IsDataValid(PlayerController player) =>
        SkillProfile is { Category: not SkillCategory.Consumable } skill
        && (skill.Category == SkillCategory.MedKit || skill.Rarity >= SkillRarity.Rare)
        && IsEligibleInventory(player.GetComponent<GameInventoryController>(), isHere: false);

    public uint GetNetId() => NetId;
}
