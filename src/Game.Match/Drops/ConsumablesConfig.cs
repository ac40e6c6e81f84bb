using Game.Match.Animals;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>The skills that are used up during a match, and how likely each rarity of them is to drop.</summary>
public sealed partial class ConsumablesConfig : DataAsset
{
    public const string ConsumableKeyMedKit = "consumable_medkit";

    private readonly Dictionary<SkillRarity, List<SkillObject>> _consumablesByRarity = [];
    private readonly List<SkillRarity> _dropPool = [];
    private readonly RandomSource _random = Runtime.Current.Random.Branch();

    /// <summary>The skill of each consumable, by its key.</summary>
    [Field] private OrderedDictionary<string, SkillObject> _skills = [];

    /// <summary>The rarity of each consumable, by its key.</summary>
    [Field] private OrderedDictionary<string, SkillRarity> _consumablesList = [];

    [Field] private OrderedDictionary<SkillRarity, int> _dropChancesPerRarity = [];

    public IReadOnlyDictionary<SkillRarity, List<SkillObject>> ConsumablesByRarity => _consumablesByRarity;

    /// <summary>A consumable for a drop, which carries no rarity.</summary>
    public (SkillObject Skill, SkillRarity Rarity) GetRandomConsumableForDrop()
    {
        var consumables = _consumablesByRarity[GetRandomRarityForDrop()];
        return (consumables[_random.Next(consumables.Count)], SkillRarity.None);
    }

    public SkillRarity GetRandomRarityForDrop() => _dropPool[_random.Next(_dropPool.Count)];

    /// <summary>The key under which reports name a consumable.</summary>
    public string GetConsumableKey(SkillSubCategory subCategory) => subCategory == SkillSubCategory.Heal
        ? ConsumableKeyMedKit
        : _skills.FirstOrDefault(skill => skill.Value.SubCategory == subCategory).Key ?? $"{subCategory}";

    protected override void OnLoad()
    {
        _consumablesByRarity.Clear();
        _dropPool.Clear();
        foreach (var (key, rarity) in _consumablesList)
        {
            if (!_skills.TryGetValue(key, out var skill))
                Log.Error($"ConsumablesConfig: consumable name {key} not found in ConsumablesConfig Consumables By Name");
            else if (_consumablesByRarity.TryGetValue(rarity, out var present))
                present.Add(skill);
            else
                _consumablesByRarity.Add(rarity, [skill]);
        }

        foreach (var (rarity, chance) in _dropChancesPerRarity)
            _dropPool.AddRange(Enumerable.Repeat(rarity, Math.Max(0, chance)));
    }
}
