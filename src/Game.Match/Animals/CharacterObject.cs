using Engine.Ui;
using Game.Match.Effects;
using Game.Match.Skills;
using Game.Platform.Texts;

namespace Game.Match.Animals;

/// <summary>One character in one skin, as content describes it.</summary>
/// <remarks>The asset itself stands for the first skin; <see cref="CharactersConfigObject"/> makes a copy for each one.</remarks>
public sealed partial class CharacterObject : DataAsset
{
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>The key under which servers and profiles know the character.</summary>
    [Field] public string Key { get; set; } = "";

    [Field, TextKey] public string NameKey { get; set; } = "";
    [Field, TextKey] public string SubName { get; set; } = "";
    [Field, TextKey] public string Description { get; set; } = "";
    [Field, TextKey] public string FightStyleName { get; set; } = "";

    /// <summary>What players of the character control in a match.</summary>
    [Field] public partial SceneObject? ControllerTemplate { get; set; }

    /// <summary>The category of skill that each inventory slot takes.</summary>
    [Field] public SkillCategory[] SlotCategories { get; set; } = [];

    [Field] public partial Sprite? CharIcon { get; set; }
    [Field, TextKey] public string ActiveName { get; set; } = "";
    [Field, TextKey] public string ActiveDesc { get; set; } = "";
    [Field, TextKey] public string PassiveName { get; set; } = "";
    [Field, TextKey] public string PassiveDesc { get; set; } = "";
    [Field] public partial Sprite? PassiveIcon { get; set; }

    /// <summary>The key of the text that says what kind of fighter this is.</summary>
    [Field, TextKey] public string CharacterType { get; set; } = "";

    [Field] public CharacterModifier[] BonusDamage { get; set; } = [];
    [Field] public CharacterModifier[] BonusRange { get; set; } = [];
    [Field] public CharacterModifier[] BonusDurability { get; set; } = [];
    [Field] public CharacterModifier[] BonusAgility { get; set; } = [];

    /// <summary>The model's size where it is drawn as a picture.</summary>
    [Field] public float DefaultScale { get; set; } = 1;

    [Field] public float GameplayDeathViewScale { get; set; } = 1;

    /// <summary>The sounds that only this animal makes; its first skin says when.</summary>
    [Field] public partial AudioBank? Voice { get; set; }

    /// <summary>How heavy the steps sound.</summary>
    [Field] public SoundGroupCharacterType CharacterSoundType { get; set; }

    [Field] public Color ColorDark { get; set; }
    [Field] public Color ColorLight { get; set; }
}
