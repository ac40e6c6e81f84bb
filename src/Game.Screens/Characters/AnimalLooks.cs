using Game.Account;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Skills;

namespace Game.Screens.Characters;

/// <summary>Knows how the animals of players look, and what they hold.</summary>
public sealed partial class AnimalLooks
{
    private const string Shotgun = "shotgun";

    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>None for a character that this program does not know.</summary>
    public CharacterObject? Find(string key, uint skin)
    {
        var character = Assets.Load<CharactersConfigObject>("CharactersConfigData")!.GetCharacter(new CharacterId(key, skin));
        return character.Exists() ? character : null;
    }

    /// <summary>The weapon that an animal is best with; none if the configuration does not tell.</summary>
    public SkillObject? FindWeapon(PlayerAccount account, string key)
    {
        if (account.Config.CharacterUpgradeConfig.GetWeaponsForChar(key) is not [var best, ..])
            return null;

        var name = WeaponUpgradeExtensions.GetName(best.WeaponId);
        return name == Shotgun ? FindWeapon(SkillCategory.Gun) : Enum.TryParse<SkillCategory>(name, ignoreCase: true, out var category) ? FindWeapon(category) : null;
    }

    private SkillObject? FindWeapon(SkillCategory category) =>
        Assets.Load<SkillsConfigObject>("SkillsConfigData")!.SkillObjects.Find(skill => skill.Category == category && skill.SubCategory != SkillSubCategory.Guard && skill.Template.Exists());
}
