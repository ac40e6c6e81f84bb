using Game.Account;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Skills;

namespace Game.Screens.Characters;

/// <summary>Knows how the animals of players look, and what they hold.</summary>
public sealed partial class AnimalLooks
{
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>None for a character that this program does not know.</summary>
    public CharacterObject? Find(string key, uint skin) => Assets.Load<CharactersConfigObject>("CharactersConfigData")!.GetCharacter(new CharacterId(key, skin)) is var found && found.Exists() ? found : null;

    /// <summary>The weapon that an animal is best with; none if the configuration does not tell.</summary>
    public SkillObject? FindWeapon(PlayerAccount account, string key)
    {
        if (!account.Config.Source.ConfigCharUpgrade.CharWeapons.TryGetValue(key, out var weapons) || weapons.ConfigCharUpgradeWeapon.FirstOrDefault() is not { } best
            || !Enum.TryParse<SkillCategory>(WeaponUpgradeExtensions.GetName(best.WeaponId), ignoreCase: true, out var category))
        {
            return null;
        }

        return Assets.Load<SkillsConfigObject>("SkillsConfigData")!.SkillObjects.Find(skill => skill.Category == category && skill.SubCategory != SkillSubCategory.Guard && skill.Template.Exists());
    }
}
