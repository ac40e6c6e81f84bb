/*
 * Describes a dropped skill to infrared sight: neither player nor guard, without health, at its
 * own position. IsDataValid turns down a drop without a skill profile, then consumables, then
 * weapons below Rare, and asks for the player's inventory last.
 */
using System.Numerics;
using Game.Match.Characters;
using Game.Match.Core;
using Game.Match.Health;

namespace Game.Match.World;

public partial class DroppableController : IInfraredData
{
    public bool IsPlayer() => false;

    public bool IsGuard() => false;

    public float GetHealthPercentage() => 0;

    public Vector3 GetPosition() => Transform.Position;

    /// <summary>
    /// Without a skill, category, subcategory and rarity take their default values.
    /// </summary>
    public InfraredProfile GetProfile() =>
        SkillProfile is { } skill ? new InfraredProfile("", skill.Category, skill.SubCategory, skill.Rarity) : new InfraredProfile("", default, default, default);

    /// <summary>Med-kits and good weapons are worth showing, to those who can take them.</summary>
    public bool IsDataValid(PlayerController player) =>
        SkillProfile is { Category: not SkillCategory.Consumable } skill
        && (skill.Category == SkillCategory.MedKit || skill.Rarity >= SkillRarity.Rare)
        && IsEligibleInventory(player.GetComponent<GameInventoryController>());

    public uint GetNetId() => NetId;
}
