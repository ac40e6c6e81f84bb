/*
 * Stores the texts, pictures, bonuses, sounds and templates of one animal as plain data without
 * logic of its own. Through ILegacyCharacter, the members of LegacyCharacterExtension read part of
 * it to build localized texts and card rows.
 */
using Engine.Ui;
using Game.Match.Effects;
using Game.Match.Skills;
using Game.Platform.Sound;
using Protos;

namespace Game.Match.Animals;

/// <summary>An older format for an animal with one skin, as an asset.</summary>
public sealed partial class CharacterObjectBackup : DataAsset, ILegacyCharacter
{
    [Field] public string Key { get; set; } = "";
    /// <summary>
    /// A text key, not the shown name: LocalizedName looks it up, and the error about a missing
    /// controller component quotes it.
    /// </summary>
    [Field] public string NameKey { get; set; } = "";
    [Field] public string SubName { get; set; } = "";
    [Field] public string Description { get; set; } = "";
    [Field] public string FightStyleName { get; set; } = "";

    /// <summary>Health and speed in stars.</summary>
    [Field] public int LifeStars { get; set; }

    [Field] public int SpeedStars { get; set; }

    /// <summary>Descriptions of the items that the animal drops, by kind of skill.</summary>
    [Field] public OrderedDictionary<SkillSubCategory, string> DropOnDie { get; set; } = [];

    /// <summary>
    /// The card rows read health, speed and weapons from the components of this template, so it
    /// must be set and carry the health, movement and inventory controllers before they are asked
    /// for.
    /// </summary>
    [Field] public SceneObject? ControllerTemplate { get; set; }
    [Field] public SceneObject? RendererTemplate { get; set; }
    [Field] public SkillCategory[] SlotCategories { get; set; } = [];
    [Field] public Sprite? CharIcon { get; set; }
    [Field] public Sprite? CharPhoto { get; set; }
    [Field] public string ActiveName { get; set; } = "";
    [Field] public string ActiveDesc { get; set; } = "";
    [Field] public string PassiveName { get; set; } = "";
    [Field] public string PassiveDesc { get; set; } = "";
    [Field] public Sprite? PassiveIcon { get; set; }
    [Field] public string CharacterType { get; set; } = "";
    [Field] public OrderedDictionary<StickerType, Sprite> Stickers { get; set; } = [];
    /// <summary>
    /// Entries of 0 or less are left out of the card rows, here and in the three lists below.
    /// </summary>
    [Field] public CharacterModifier[] BonusDamage { get; set; } = [];
    [Field] public CharacterModifier[] BonusRange { get; set; } = [];
    [Field] public CharacterModifier[] BonusDurability { get; set; } = [];
    [Field] public CharacterModifier[] BonusAgility { get; set; } = [];
    [Field] public float DefaultScale { get; set; } = 1;
    [Field] public SoundGroupCharacterType CharacterSoundType { get; set; }
    [Field] public OrderedDictionary<SoundType, SoundEvent> Sounds { get; set; } = [];
    [Field] public Color ColorDark { get; set; }
    [Field] public Color ColorLight { get; set; }
}
