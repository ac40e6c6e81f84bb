using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Platform.Assets;
using Game.Platform.Texts;

namespace Game.Match.Configuration;

/// <summary>Finds skills by category and kind, and the settings of rarities and categories.</summary>
public sealed class GameSkillsConfig
{
    private const int NoAbility = -1;

    private readonly IAssetBundleWrapper _bundle;
    private readonly Dictionary<(SkillCategory Category, SkillSubCategory SubCategory, int AbilityId), SkillObject> _skills = [];
    private readonly Dictionary<SkillCategory, List<(SkillSubCategory SubCategory, int AbilityId)>> _subCategories = [];

    public GameSkillsConfig(IAssetBundleWrapper bundle)
    {
        _bundle = bundle;
        SetupSkills();
    }

    public SkillsConfigObject? SkillConfigObject => _bundle.LoadAsset<SkillsConfigObject>("SkillsConfigData", cacheAsset: true);

    public IReadOnlyList<SkillObject> SkillObjects => SkillConfigObject is { SkillObjects: var skills } ? skills : [];

    private SkillsConfigObject Config
    {
        get
        {
            var config = SkillConfigObject;
            return config.Exists() ? config : throw new InvalidOperationException("The bundle has no SkillsConfigData.");
        }
    }

    public bool HasCategory(SkillCategory category) => _subCategories.ContainsKey(category);

    /// <summary>Returns the kinds of a category in the order of the asset. The same kind may appear more than once.</summary>
    public IReadOnlyList<(SkillSubCategory SubCategory, int AbilityId)> GetSubcategories(SkillCategory category) => _subCategories[category];

    /// <summary>Returns the kinds of a category that exist in a rarity.</summary>
    public List<(SkillSubCategory SubCategory, int AbilityId)> GetSubcategories(SkillCategory category, SkillRarity rarity) =>
        _subCategories[category].FindAll(kind => GetSkillObject(category, kind.SubCategory, kind.AbilityId).HasRarity(rarity));

    public SkillObject GetSkillObject(SkillCategory category, SkillSubCategory subCategory, int abilityId = NoAbility) =>
        _skills[(category, subCategory, abilityId)];

    /// <summary>
    /// Returns the asset of a skill. A weapon in a player's hands may carry an ability of its player, which the asset does not have.
    /// </summary>
    public SkillObject GetSkillObject(SkillProfile skill) => GetSkillObjectOrPlain(skill.Category, skill.SubCategory, skill.AbilityGraphId);

    /// <inheritdoc cref="GetSkillObject(SkillProfile)"/>
    public SkillObject GetSkillObjectOrPlain(SkillCategory category, SkillSubCategory subCategory, int abilityId) =>
        _skills.TryGetValue((category, subCategory, abilityId), out var skill) ? skill : _skills[(category, subCategory, NoAbility)];

    public bool HasSkillObject(SkillCategory category, SkillSubCategory subCategory, int abilityId = NoAbility) =>
        _skills.ContainsKey((category, subCategory, abilityId));

    /// <summary>Returns the skill of a category's first kind, leaving out those of guards.</summary>
    public SkillObject GetFirstSubCategorySkillObject(SkillCategory category)
    {
        var (subCategory, abilityId) = _subCategories[category].Where(static kind => kind.SubCategory != SkillSubCategory.Guard).MinBy(static kind => kind.SubCategory);
        return GetSkillObject(category, subCategory, abilityId);
    }

    public Color GetRarityColor(SkillRarity rarity) => Config.RarityColors[rarity];

    public Color GetRarityGlowColor(SkillRarity rarity) => Config.RarityGlowColors[rarity];

    public Color GetRarityUiColor(SkillRarity rarity) => Config.RarityUiColors[rarity];

    public SceneObject? GetRarityEffectTemplate(SkillRarity rarity) => Config.RarityEffectTemplates.GetValueOrDefault(rarity);

    /// <summary>Opacity from 0 to 1.</summary>
    public float GetRarityOpacity(SkillRarity rarity) => Config.RarityOpacity[rarity] / 100f;

    public Sprite? GetEmptyWeaponSprite(SkillCategory category) => Config.EmptyWeaponSprites.GetValueOrDefault(category);

    public SkillAttributeMetadata GetSkillAttributeMetadata(NetworkDataType type) =>
        Config.SkillAttributes.GetValueOrDefault(type) ?? new SkillAttributeMetadata();

    public string GetLocalizedSkillName(SkillObject skill) => GetLocalizedSkillName(skill.SkillName);

    /// <summary>Returns the name of a skill or a category in the player's language.</summary>
    public string GetLocalizedSkillName(string name, TextProcessingMode mode = TextProcessingMode.None)
    {
        var key = name == "Shotgun" ? "gun" : name.ToLowerInvariant();
        return Localize($"gameplay_category_name_{key}", mode);
    }

    /// <summary>Returns the icon shown to players who see through walls. If there is no such skill, returns that of an empty bomb slot.</summary>
    public Sprite? GetInfraredIcon(SkillCategory category, SkillSubCategory subCategory, SkillRarity rarity) =>
        _skills.TryGetValue((category, subCategory, NoAbility), out var skill) ? skill.GetInfraredIcon(rarity) : GetEmptyWeaponSprite(SkillCategory.Bomb);

    /// <summary>Indexes all skills. If several have the same key, the first one is used.</summary>
    private void SetupSkills()
    {
        foreach (var skill in SkillObjects)
        {
            _skills.TryAdd((skill.Category, skill.SubCategory, skill.AbilityGraphId), skill);
            if (!_subCategories.TryGetValue(skill.Category, out var kinds))
                _subCategories[skill.Category] = kinds = [];

            kinds.Add((skill.SubCategory, skill.AbilityGraphId));
        }
    }
}
