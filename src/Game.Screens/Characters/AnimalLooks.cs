using Game.Account;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Skills;

namespace Game.Screens.Characters;

/// <summary>Finds the looks and the weapons of players' animals.</summary>
public sealed partial class AnimalLooks
{
    private const string Shotgun = "shotgun";

    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>Finds an animal in a skin; none for an animal that this version of the game does not know.</summary>
    public CharacterObject? Find(string key, uint skin)
    {
        var character = Assets.Load<CharactersConfigObject>("CharactersConfigData")!.GetCharacter(new CharacterId(key, skin));
        return character.Exists() ? character : null;
    }

    /// <summary>The favourite weapon of an animal; none if the configuration does not name it.</summary>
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
