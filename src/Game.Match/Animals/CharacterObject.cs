using Engine.Ui;
using Game.Match.Effects;
using Game.Match.Skills;
using Game.Platform.Texts;

namespace Game.Match.Animals;

/// <summary>An animal with one skin, as defined in content.</summary>
/// <remarks>The asset itself represents the first skin. <see cref="CharactersConfigObject"/> creates a copy for each skin.</remarks>
public sealed partial class CharacterObject : DataAsset
{
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>Key of the animal in servers and profiles.</summary>
    [Field] public string Key { get; set; } = "";

    [Field, TextKey] public string NameKey { get; set; } = "";
    [Field, TextKey] public string SubName { get; set; } = "";
    [Field, TextKey] public string Description { get; set; } = "";
    [Field, TextKey] public string FightStyleName { get; set; } = "";

    /// <summary>Template of the object that players control in a match.</summary>
    [Field] public partial SceneObject? ControllerTemplate { get; set; }

    /// <summary>Skill category of each inventory slot.</summary>
    [Field] public SkillCategory[] SlotCategories { get; set; } = [];

    [Field] public partial Sprite? CharIcon { get; set; }
    [Field, TextKey] public string ActiveName { get; set; } = "";
    [Field, TextKey] public string ActiveDesc { get; set; } = "";
    [Field, TextKey] public string PassiveName { get; set; } = "";
    [Field, TextKey] public string PassiveDesc { get; set; } = "";
    [Field] public partial Sprite? PassiveIcon { get; set; }

    /// <summary>Text key for the animal's fighting style.</summary>
    [Field, TextKey] public string CharacterType { get; set; } = "";

    [Field] public CharacterModifier[] BonusDamage { get; set; } = [];
    [Field] public CharacterModifier[] BonusRange { get; set; } = [];
    [Field] public CharacterModifier[] BonusDurability { get; set; } = [];
    [Field] public CharacterModifier[] BonusAgility { get; set; } = [];

    /// <summary>Scale of the model in rendered pictures.</summary>
    [Field] public float DefaultScale { get; set; } = 1;

    [Field] public float GameplayDeathViewScale { get; set; } = 1;

    /// <summary>Sound bank of this animal's own voice. The first skin defines when the sounds play.</summary>
    [Field] public partial AudioBank? Voice { get; set; }

    /// <summary>Sound group for steps.</summary>
    [Field] public SoundGroupCharacterType CharacterSoundType { get; set; }

    [Field] public Color ColorDark { get; set; }
    [Field] public Color ColorLight { get; set; }
}
