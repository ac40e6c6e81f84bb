using System.Numerics;
using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;

namespace Game.Match.Drops;

/// <summary>A region of the arena with its own number of weapons. Its child objects mark the possible positions.</summary>
public sealed partial class InitialWeaponDropsRegion : Component
{
    [Field] private int _amountOfDrops;

    /// <summary>Weights that replace those of the arena in this region.</summary>
    [Field] private OrderedDictionary<SkillRarity, int> _raritiesDistribution = [];

    /// <summary>Guaranteed number of weapons of each rarity.</summary>
    [Field] private OrderedDictionary<SkillRarity, int> _raritiesForceQuantity = [];

    /// <inheritdoc cref="_raritiesDistribution"/>
    [Field] private OrderedDictionary<SkillCategory, int> _weaponsDistribution = [];

    /// <inheritdoc cref="_raritiesForceQuantity"/>
    [Field] private OrderedDictionary<SkillCategory, int> _weaponsForceQuantity = [];

    private List<Vector3>? _possiblePositions;

    public IReadOnlyList<Vector3> PossiblePositions =>
        _possiblePositions ??= [.. GetComponentsInChildren<Transform>(includeInactive: true).Where(place => place != Transform).Select(static place => place.Position)];

    public List<InitialWeaponDrop> Roll(
        OrderedDictionary<SkillRarity, int> baseRarities, OrderedDictionary<SkillCategory, int> baseWeapons)
    {
        var random = GameCore.GameRandom;
        var positions = PossiblePositions.ToList();
        var drops = new List<InitialWeaponDrop>();
        var categories = new Deck<SkillCategory>(_weaponsForceQuantity, random);
        var rarities = new Deck<SkillRarity>(_raritiesForceQuantity, random);
        categories.Fill(Merge(baseWeapons, _weaponsDistribution), _amountOfDrops, isShareGuaranteed: true);
        rarities.Fill(Merge(baseRarities, _raritiesDistribution), _amountOfDrops, isShareGuaranteed: false);
        while (drops.Count < _amountOfDrops && positions.Count > 0)
            drops.Add(new InitialWeaponDrop(categories.Take(), rarities.Take(), Take(positions, random)));

        if (drops.Count < _amountOfDrops)
            Log.Error($"{SceneObject.Name} - Quantity of positions is less than amount of drops");

        return drops;
    }

    private static OrderedDictionary<T, int> Merge<T>(OrderedDictionary<T, int> weights, OrderedDictionary<T, int> own) where T : notnull
    {
        var merged = new OrderedDictionary<T, int>(weights);
        foreach (var (key, weight) in own)
            merged[key] = weight;

        return merged;
    }

    private static T Take<T>(List<T> from, RandomSource random)
    {
        var index = random.Next(from.Count);
        var taken = from[index];
        from.RemoveAt(index);
        return taken;
    }

    /// <summary>The values that are still to be assigned: guaranteed ones first, then random ones.</summary>
    private sealed class Deck<T>(OrderedDictionary<T, int> forced, RandomSource random) where T : notnull
    {
        private readonly List<T> _forced = [.. forced.SelectMany(static each => Enumerable.Repeat(each.Key, each.Value))];
        private readonly List<(T Element, int Count)> _roll = [];

        /// <summary>Draws the remaining values by weight. Optionally, each gets at least its share, rounded down.</summary>
        public void Fill(OrderedDictionary<T, int> weights, int total, bool isShareGuaranteed)
        {
            var quantity = Math.Max(0, total - _forced.Count);
            T[] elements = [.. weights.Keys];
            int[] chances = [.. weights.Values];
            var counts = isShareGuaranteed
                ? elements.RandomWithWeightThatGuaranteesQuantity(chances, quantity, random)
                : elements.RandomWithWeight(chances, quantity, random);
            for (var i = 0; i < elements.Length; i++)
            {
                if (counts[i] > 0)
                    _roll.Add((elements[i], counts[i]));
            }
        }

        /// <summary>
        /// Returns a guaranteed value while there are any. Then all drawn values are equally likely, whatever their remaining number.
        /// </summary>
        public T Take()
        {
            if (_forced.Count > 0)
                return InitialWeaponDropsRegion.Take(_forced, random);

            var index = random.Next(_roll.Count);
            var (element, count) = _roll[index];
            if (count > 1)
                _roll[index] = (element, count - 1);
            else
                _roll.RemoveAt(index);

            return element;
        }
    }
}
