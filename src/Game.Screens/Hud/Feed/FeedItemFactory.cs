using Engine.Ui;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>Who killed whom with what, as pictures and names.</summary>
public readonly record struct FeedItemStruct(Sprite? KillerChar, Sprite? KillerWeapon, Color WeaponRarity, Sprite? DeadChar, string KillerName, string DeadName)
{
    public bool IsEmpty() => !KillerChar.Exists() && !KillerWeapon.Exists() && !DeadChar.Exists() && string.IsNullOrEmpty(KillerName) && string.IsNullOrEmpty(DeadName);
}

/// <summary>Finds the picture of what killed, for every way to die.</summary>
public sealed partial class FeedItemFactory(CharactersConfigObject characters, GameSkillsConfig skills, AbilitySystemConfig? abilities)
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string Lava = "lava";
    private const string RedZone = "redzone";
    private const string ElectricGauntlets = "electric_gauntlets";
    private static readonly Color WeaponTint = new(1, 1, 1, 0.7f);

    /// <summary>An empty one when there is no picture for this death.</summary>
    /// <param name="abilitySystemId">The ability graph that killed; -1 for none.</param>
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

    /// <summary>Whoever no longer has the weapon that killed is shown with a plain one.</summary>
    private Sprite? FindWeapon(SkillCategory weapon, SkillRarity rarity)
    {
        var skill = skills.GetFirstSubCategorySkillObject(weapon);
        var picture = skill.GetFeedSpriteRarity(rarity);
        return picture.Exists() ? picture : skill.FeedSprite.FirstOrDefault();
    }

    /// <summary>What a special looks like on its button, unless something else of it kills.</summary>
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
