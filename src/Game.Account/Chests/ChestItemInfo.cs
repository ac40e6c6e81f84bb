using System.Collections.Immutable;
using Game.Account.Characters;

namespace Game.Account.Chests;

/// <summary>A group of items in a chest, with the probability of each rarity, from 0
/// to 1. If the probabilities add up to less than 1, an item may be missing.</summary>
/// <param name="Amount">The number of items. Players see a rounded range.</param>
public sealed record ChestItemInfo(float CommonChance, float RareChance, float EpicChance, float UniqueChance, int Amount)
{
    private const float Certain = 0.99f;
    private const int AmountStep = 5;

    /// <summary>The rarities that items in chests can have.</summary>
    public static ImmutableArray<MetagameRarityType> All { get; } = [MetagameRarityType.Common, MetagameRarityType.Rare, MetagameRarityType.Epic, MetagameRarityType.Unique];

    /// <summary>All subsets of the rarities, indexed by a bit mask, so that <see cref="Rarities"/> allocates no memory.</summary>
    private static readonly IReadOnlyList<MetagameRarityType>[] Choices =
        [.. Enumerable.Range(0, 1 << All.Length).Select(static choice => (IReadOnlyList<MetagameRarityType>)[.. All.Where((_, place) => (choice & 1 << place) != 0)])];

    public int MinAmount => IsRough ? Amount / AmountStep * AmountStep : Amount;
    public int MaxAmount => IsRough ? (Amount + AmountStep - 1) / AmountStep * AmountStep : Amount;

    /// <summary>True if the items are certain to be in the chest, of any rarity.</summary>
    public bool IsGuaranteed => CommonChance + RareChance + EpicChance + UniqueChance >= Certain;

    /// <summary>True if all items are certain to have the same rarity.</summary>
    public bool IsGuaranteedRarity => All.Any(rarity => GetChance(rarity) >= Certain);

    public IReadOnlyList<MetagameRarityType> Rarities => Choices[(CommonChance > 0 ? 1 : 0) + (RareChance > 0 ? 2 : 0) + (EpicChance > 0 ? 4 : 0) + (UniqueChance > 0 ? 8 : 0)];

    private bool IsRough => Amount > AmountStep && !IsGuaranteedRarity;

    public float GetChance(MetagameRarityType rarity) => rarity switch
    {
        MetagameRarityType.Common => CommonChance,
        MetagameRarityType.Rare => RareChance,
        MetagameRarityType.Epic => EpicChance,
        MetagameRarityType.Unique => UniqueChance,
        _ => 0,
    };

    /// <summary>Lowers an item's probability by that of a new character, which may take its place: a guaranteed item's, else an epic one's.</summary>
    public ChestItemInfo MakeRoomFor(float newCharChance) => this switch
    {
        _ when newCharChance <= 0 => this,
        { CommonChance: >= Certain } => this with { CommonChance = CommonChance - newCharChance },
        { RareChance: >= Certain } => this with { RareChance = RareChance - newCharChance },
        { UniqueChance: >= Certain } => this with { UniqueChance = UniqueChance - newCharChance },
        _ => this with { EpicChance = MathF.Max(0, EpicChance - newCharChance) },
    };

    /// <summary>Draws the rarity of one item; <see cref="MetagameRarityType.None"/> if there is no item.</summary>
    internal MetagameRarityType Draw(Random random)
    {
        var roll = random.NextSingle();
        foreach (var rarity in All)
        {
            roll -= GetChance(rarity);
            if (roll < 0)
                return rarity;
        }

        return MetagameRarityType.None;
    }
}
