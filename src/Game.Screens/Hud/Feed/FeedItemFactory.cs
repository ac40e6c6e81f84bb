using Engine.Ui;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>The pictures and names of a kill: the killer, the weapon and the dead player.</summary>
public readonly record struct FeedItemStruct(Sprite? KillerChar, Sprite? KillerWeapon, Color WeaponRarity, Sprite? DeadChar, string KillerName, string DeadName)
{
    public bool IsEmpty() => !KillerChar.Exists() && !KillerWeapon.Exists() && !DeadChar.Exists() && string.IsNullOrEmpty(KillerName) && string.IsNullOrEmpty(DeadName);
}

/// <summary>Finds the picture of the weapon, skill or part of the arena that has killed a player.</summary>
public sealed partial class FeedItemFactory(CharactersConfigObject characters, GameSkillsConfig skills, AbilitySystemConfig? abilities)
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string Lava = "lava";
    private const string RedZone = "redzone";
    private const string ElectricGauntlets = "electric_gauntlets";
    private static readonly Color WeaponTint = new(1, 1, 1, 0.7f);

    /// <summary>Creates the line for a kill. The line is empty if there is no picture of its cause.</summary>
    /// <param name="abilitySystemId">The ability graph that has killed; -1 for none.</param>
    public FeedItemStruct CreateFeedItem(
        string killerName, string killerChar, SkillCategory killerWeapon, SkillRarity killerRarity, string deadName, string deadChar, int abilitySystemId)
    {
        if (killerChar.Contains(Lava, StringComparison.Ordinal))
            (killerChar, killerName) = (Lava, Localize(Lava));
        else if (killerChar == RedZone)
            killerName = Localize(RedZone);

        var picture = FindPicture(killerChar, killerWeapon, killerRarity, abilitySystemId);
        return picture.Exists()
            ? new FeedItemStruct(characters.GetCharIcon(killerChar), picture, WeaponTint, characters.GetCharIcon(deadChar), killerName, deadName)
            : default;
    }

    private Sprite? FindPicture(string killer, SkillCategory weapon, SkillRarity rarity, int abilitySystemId)
    {
        var ability = abilitySystemId != -1 && abilities.Exists() ? abilities.GetSprite(abilitySystemId) : null;
        if (ability.Exists())
            return ability;

        if (killer == Lava || (killer == RedZone && weapon == SkillCategory.None))
            return FindCharacter(killer) is var fire && fire.Exists() ? fire.CharPhoto : null;

        return weapon switch
        {
            SkillCategory.ItemElectricGauntlets => Assets.Load<Sprite>(ElectricGauntlets),
            SkillCategory.Passive => PassiveIconOf(killer),
            SkillCategory.Special => FindSpecial(killer),
            SkillCategory.None => null,
            _ => skills.HasCategory(weapon) ? FindWeapon(weapon, rarity) : null,
        };
    }

    /// <summary>The picture of a weapon. Without a rarity, because the killer has dropped the weapon meanwhile, the plain picture is used.</summary>
    private Sprite? FindWeapon(SkillCategory weapon, SkillRarity rarity)
    {
        var skill = skills.GetFirstSubCategorySkillObject(weapon);
        var picture = skill.GetFeedSpriteRarity(rarity);
        return picture.Exists() ? picture : skill.FeedSprite.FirstOrDefault();
    }

    /// <summary>The picture of a special: that of its button, or a separate one if only a part of the special kills.</summary>
    private Sprite? FindSpecial(string killer)
    {
        var character = FindCharacter(killer);
        var inventory = character.Exists() && character.ControllerTemplate.Exists()
            ? character.ControllerTemplate.GetComponent<Match.Inventory.GameInventoryController>()
            : null;
        if (!inventory.Exists() || !skills.HasSkillObject(SkillCategory.Special, inventory.SpecialSkill, inventory.AbilityGraphId))
            return null;

        var special = skills.GetSkillObject(SkillCategory.Special, inventory.SpecialSkill, inventory.AbilityGraphId);
        return special.FeedSprite.FirstOrDefault() is var own && own.Exists() ? own : special.Sprite.FirstOrDefault();
    }

    private CharacterObject? FindCharacter(string key) => characters.GetCharacter(key, 0);

    private Sprite? PassiveIconOf(string killer)
    {
        var character = FindCharacter(killer);
        return character.Exists() ? character.PassiveIcon : null;
    }
}
