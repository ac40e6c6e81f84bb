using Game.Match.Animals;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>The consumables of the game, and the chance of each rarity to drop.</summary>
public sealed partial class ConsumablesConfig : DataAsset
{
    public const string ConsumableKeyMedKit = "consumable_medkit";

    private readonly Dictionary<SkillRarity, List<SkillObject>> _consumablesByRarity = [];
    private readonly List<SkillRarity> _dropPool = [];
    private readonly List<SkillRarity> _purchasePool = [];
    private readonly RandomSource _random = Runtime.Current.Random.Branch();

    /// <summary>Skill of each consumable, by key.</summary>
    [Field] private OrderedDictionary<string, SkillObject> _skills = [];

    /// <summary>Rarity of each consumable, by key.</summary>
    [Field] private OrderedDictionary<string, SkillRarity> _consumablesList = [];

    [Field] private OrderedDictionary<SkillRarity, int> _dropChancesPerRarity = [];

    [Field] private OrderedDictionary<SkillRarity, int> _purchaseChancesPerRarity = [];

    public IReadOnlyDictionary<SkillRarity, List<SkillObject>> ConsumablesByRarity => _consumablesByRarity;

    /// <summary>Returns a random consumable for a drop. The dropped item itself has no rarity.</summary>
    public (SkillObject Skill, SkillRarity Rarity) GetRandomConsumableForDrop() => GetRandomConsumableFromRarity(GetRandomRarityForDrop());

    public SkillRarity GetRandomRarityForDrop() => _dropPool[_random.Next(_dropPool.Count)];

    /// <summary>The rarities that players can buy.</summary>
    public IEnumerable<SkillRarity> GetAvailableRaritiesForPurchase() => _purchaseChancesPerRarity.Keys;

    /// <summary>Returns a random consumable to sell. The sold item itself has no rarity.</summary>
    /// <param name="filterList">Rarities to leave out. At least one of the others has to be for sale.</param>
    public (SkillObject Skill, SkillRarity Rarity) GetRandomConsumableForPurchase(IReadOnlyCollection<SkillRarity> filterList) =>
        GetRandomConsumableFromRarity(GetRandomRarityForPurchase(filterList));

    /// <inheritdoc cref="GetRandomConsumableForPurchase"/>
    public SkillRarity GetRandomRarityForPurchase(IReadOnlyCollection<SkillRarity> filterList)
    {
        var rarities = _purchasePool.FindAll(rarity => !filterList.Contains(rarity));
        return rarities[_random.Next(rarities.Count)];
    }

    /// <summary>Returns the consumable of a sub-category; null for other skills.</summary>
    public SkillObject? FindConsumable(SkillSubCategory subCategory) => _skills.Values.FirstOrDefault(skill => skill.SubCategory == subCategory);

    /// <summary>Returns the rarity of a consumable; None for other skills.</summary>
    public SkillRarity GetConsumableRarity(SkillSubCategory subCategory) =>
        _skills.FirstOrDefault(skill => skill.Value.SubCategory == subCategory).Key is { } key ? _consumablesList.GetValueOrDefault(key) : SkillRarity.None;

    /// <summary>Returns the key of a consumable in reports.</summary>
    public string GetConsumableKey(SkillSubCategory subCategory) => subCategory == SkillSubCategory.Heal
        ? ConsumableKeyMedKit
        : _skills.FirstOrDefault(skill => skill.Value.SubCategory == subCategory).Key ?? $"{subCategory}";

    protected override void OnLoad()
    {
        _consumablesByRarity.Clear();
        _dropPool.Clear();
        _purchasePool.Clear();
        foreach (var (key, rarity) in _consumablesList)
        {
            if (!_skills.TryGetValue(key, out var skill))
                Log.Error($"ConsumablesConfig: consumable name {key} not found in ConsumablesConfig Consumables By Name");
            else if (_consumablesByRarity.TryGetValue(rarity, out var present))
                present.Add(skill);
            else
                _consumablesByRarity.Add(rarity, [skill]);
        }

        Fill(_dropPool, _dropChancesPerRarity);
        Fill(_purchasePool, _purchaseChancesPerRarity);
    }

    private (SkillObject Skill, SkillRarity Rarity) GetRandomConsumableFromRarity(SkillRarity rarity)
    {
        var consumables = _consumablesByRarity[rarity];
        return (consumables[_random.Next(consumables.Count)], SkillRarity.None);
    }

    /// <summary>Adds each rarity as many times as its chance says, so that all entries are equally likely.</summary>
    private static void Fill(List<SkillRarity> pool, IReadOnlyDictionary<SkillRarity, int> chances)
    {
        foreach (var (rarity, chance) in chances)
            pool.AddRange(Enumerable.Repeat(rarity, Math.Max(0, chance)));
    }
}
