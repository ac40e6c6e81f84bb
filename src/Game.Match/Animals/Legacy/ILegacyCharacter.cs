/*
 * Lets LegacyCharacterExtension build texts, sounds and card rows from any format that exposes
 * these read-only values; an implementer may still offer setters, as CharacterObjectBackup does.
 */
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Common fields of the older formats for animals.</summary>
public interface ILegacyCharacter
{
    string NameKey { get; }
    string ActiveName { get; }
    string CharacterType { get; }
    SceneObject? ControllerTemplate { get; }
    OrderedDictionary<SoundType, SoundEvent> Sounds { get; }
    CharacterModifier[] BonusDamage { get; }
    CharacterModifier[] BonusRange { get; }
    CharacterModifier[] BonusDurability { get; }
    CharacterModifier[] BonusAgility { get; }
}
