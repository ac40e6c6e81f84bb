/*
 * Holds asset data without logic: a list of skills, and lookup tables keyed by rarity, category or
 * attribute type. The tables are independent of one another and start empty, so a rarity that has
 * a color may still lack a glow color or an opacity. A reader must therefore allow for a missing
 * key in each table it uses.
 */
using Engine.Ui;

namespace Game.Match.Skills;

/// <summary>All skills of the game, with the settings of their rarities and categories.</summary>
public sealed partial class SkillsConfigObject : DataAsset
{
    [Field] public List<SkillObject> SkillObjects { get; set; } = [];
    [Field] public OrderedDictionary<SkillRarity, Color> RarityColors { get; set; } = [];
    [Field] public OrderedDictionary<SkillRarity, Color> RarityGlowColors { get; set; } = [];
    [Field] public OrderedDictionary<SkillRarity, Color> RarityUiColors { get; set; } = [];
    [Field, Presentation] public OrderedDictionary<SkillRarity, SceneObject> RarityEffectTemplates { get; set; } = [];

    /// <summary>The opacity of each rarity in percent.</summary>
    [Field] public OrderedDictionary<SkillRarity, short> RarityOpacity { get; set; } = [];

    [Field] public OrderedDictionary<SkillCategory, Sprite> EmptyWeaponSprites { get; set; } = [];
    [Field] public OrderedDictionary<SkillCategory, string> CategoryDescriptions { get; set; } = [];
    [Field] public OrderedDictionary<NetworkDataType, SkillAttributeMetadata> SkillAttributes { get; set; } = [];
}
