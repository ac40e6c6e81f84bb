/*
 * Arms guards through their inventory: one weapon of a given category and rarity, or three unique
 * ones for the legendary guard. Both ways end in Give, which looks the weapon up in the skills
 * configuration and adds it to the inventory.
 */
using Game.Match.Configuration;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Guards a part of the arena against everybody.</summary>
public partial class GuardBotController : PlayerBotController
{
    public void SetupWeapon(SkillCategory category, SkillRarity rarity)
    {
        var inventory = GetComponent<GuardInventoryController>()!;
        // Only a spear or a bow switches the behaviour; with another category the guard keeps the
        // one it has.
        if (category is SkillCategory.Spear or SkillCategory.Bow)
            inventory.ChangeBehaviour(category);

        Give(inventory, category, rarity);
    }

    protected static void Give(GuardInventoryController inventory, SkillCategory category, SkillRarity rarity)
    {
        var skills = GameCore.Config.SkillsConfig;
        // The first configured subcategory decides the weapon, so the category needs at least one
        // entry.
        var (subCategory, abilityId) = skills.GetSubcategories(category)[0];
        inventory.AddSkill(skills.GetSkillObject(category, subCategory, abilityId).GetSkillProfile(rarity)!, out _);
    }
}

/// <summary>The legendary guard, who carries three unique weapons.</summary>
public sealed partial class GuardUniqueBotController : GuardBotController
{
    public void SetupWeapons()
    {
        var inventory = GetComponent<GuardInventoryController>()!;
        var main = GameCore.GameRandom.Range(0, 2) == 1 ? SkillCategory.Bow : SkillCategory.Spear;
        // The behaviour follows the bow or spear drawn above; the bomb and the gun leave it as it
        // is.
        inventory.ChangeBehaviour(main);
        foreach (var category in (SkillCategory[])[main, SkillCategory.Bomb, SkillCategory.Gun])
            Give(inventory, category, SkillRarity.Unique);
    }
}
