using Game.Match.Animals;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>Draws many skills when it is created and counts the results, to check the weights of drops.</summary>
public sealed partial class SkillDropTest : Behaviour
{
    private readonly OrderedDictionary<SkillRarity, int> _rarityDic = new()
    {
        [SkillRarity.None] = 0,
        [SkillRarity.Uncommon] = 0,
        [SkillRarity.Rare] = 0,
        [SkillRarity.Epic] = 0,
        [SkillRarity.Legendary] = 0,
    };

    private readonly OrderedDictionary<SkillCategory, int> _categoryDic = new()
    {
        [SkillCategory.None] = 0,
        [SkillCategory.Bow] = 0,
        [SkillCategory.Spear] = 0,
        [SkillCategory.Gun] = 0,
        [SkillCategory.Bomb] = 0,
        [SkillCategory.Melee] = 0,
        [SkillCategory.Boomerang] = 0,
        [SkillCategory.MachineGun] = 0,
    };

    [Field] private SkillGameDrop? _drop;
    [Field] private int _numIterations;
    [Field] private SkillsInitialDropsConfig? _defaultSkills;

    /// <summary>Number of draws for each rarity. Draws without a skill count as none.</summary>
    public IReadOnlyDictionary<SkillRarity, int> Rarities => _rarityDic;

    /// <summary>Number of draws for each category. Draws without a skill count as none.</summary>
    public IReadOnlyDictionary<SkillCategory, int> Categories => _categoryDic;

    /// <summary>Number of draws that returned a skill.</summary>
    public int NumWeapons { get; private set; }

    protected override void Awake()
    {
        if (!_drop.Exists() || !_defaultSkills.Exists() || !_defaultSkills.Skills.Exists())
            return;

        for (var draw = 0; draw < _numIterations; draw++)
        {
            var skill = _drop.GetRandomSkill(_defaultSkills.DefaultSkills, _defaultSkills.Skills.SkillObjects);
            Count(_rarityDic, skill?.Rarity ?? SkillRarity.None);
            Count(_categoryDic, skill?.Category ?? SkillCategory.None);
            if (skill != null)
                NumWeapons++;
        }
    }

    private static void Count<T>(OrderedDictionary<T, int> tally, T drawn) where T : notnull => tally[drawn] = tally.GetValueOrDefault(drawn) + 1;
}
