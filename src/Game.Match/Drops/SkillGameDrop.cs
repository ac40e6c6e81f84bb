using Game.Match.Animals;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Ui;

namespace Game.Match.Drops;

/// <summary>Draws a skill to drop: first a category, then a rarity, then a skill with both.</summary>
public sealed partial class SkillGameDrop : Behaviour
{
    /// <summary>The categories that can drop; empty for all.</summary>
    [Field] private List<DropSkill> _includeDrop = [];

    /// <summary>Categories that never drop. Their weights are ignored.</summary>
    [Field] private List<DropSkill> _excludeDrop = [];

    [Field]
    private OrderedDictionary<SkillRarity, int> _raritiesDistribution = new()
    {
        [SkillRarity.Uncommon] = 50,
        [SkillRarity.Rare] = 30,
        [SkillRarity.Epic] = 15,
        [SkillRarity.Legendary] = 5,
    };

    /// <summary>Returns a random skill; null if everything is excluded.</summary>
    /// <param name="defaultSkills">Weights of the categories, used unless the component has its own.</param>
    public SkillProfile? GetRandomSkill(
        IReadOnlyList<DropSkill> defaultSkills,
        IReadOnlyList<SkillObject> objs,
        IReadOnlyCollection<SkillCategory>? categoryExclusions = null,
        IReadOnlyCollection<SkillRarity>? rarityExclusions = null)
    {
        var category = SelectDropByCategory(defaultSkills, categoryExclusions ?? []);
        if (category == SkillCategory.None)
            return null;

        var rarity = SelectRarityFromDrop(rarityExclusions ?? []);
        var fitting = objs.Where(skill => skill.Category == category && skill.HasRarity(rarity) && skill.SubCategory != SkillSubCategory.Guard).ToArray();
        return fitting.Length == 0 ? null : fitting[Runtime.Current.Random.Next(fitting.Length)].GetSkillProfile(rarity);
    }

    private SkillCategory SelectDropByCategory(IReadOnlyList<DropSkill> defaultSkills, IReadOnlyCollection<SkillCategory> exclusions)
    {
        var candidates = _includeDrop.Count > 0
            ? _includeDrop
            : defaultSkills.Where(drop => !_excludeDrop.Exists(excluded => excluded.Category == drop.Category));
        return Draw(candidates.Where(drop => !exclusions.Contains(drop.Category)).Select(static drop => (drop.Category, drop.PercentCategory)));
    }

    private SkillRarity SelectRarityFromDrop(IReadOnlyCollection<SkillRarity> exclusions) =>
        Draw(_raritiesDistribution.Where(pair => !exclusions.Contains(pair.Key)).Select(static pair => (pair.Key, pair.Value)));

    private T Draw<T>(IEnumerable<(T Value, int Weight)> candidates) where T : struct
    {
        var all = candidates.ToArray();
        return all.Length == 0 ? default : all[all.RandomWithWeightIndex(Array.ConvertAll(all, static candidate => Math.Max(1, candidate.Weight)), Runtime.Current.Random)].Value;
    }
}
