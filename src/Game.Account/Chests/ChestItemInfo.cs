using System.Collections.Immutable;
using Game.Account.Characters;

namespace Game.Account.Chests;

/// <summary>How likely each of several items in a chest is of each rarity; one that is of none does not come. Chances go from 0 to 1.</summary>
/// <param name="Amount">The number of items, which players are told roughly.</param>
public sealed record ChestItemInfo(float CommonChance, float RareChance, float EpicChance, float UniqueChance, int Amount)
{
    private const float Certain = 0.99f;
    private const int Step = 5;

    /// <summary>The rarities that items in chests can have.</summary>
    public static ImmutableArray<MetagameRarityType> All { get; } = [MetagameRarityType.Common, MetagameRarityType.Rare, MetagameRarityType.Epic, MetagameRarityType.Unique];

    /// <summary>What can be chosen of them, by the sum of a power of two for each.</summary>
    private static readonly IReadOnlyList<MetagameRarityType>[] Choices =
        [.. Enumerable.Range(0, 1 << All.Length).Select(static choice => (IReadOnlyList<MetagameRarityType>)[.. All.Where((_, place) => (choice & 1 << place) != 0)])];

    public int MinAmount => IsRough ? Amount / Step * Step : Amount;
    public int MaxAmount => IsRough ? (Amount + Step - 1) / Step * Step : Amount;

    /// <summary>The items come for certain, whatever their rarity.</summary>
    public bool IsGuaranteed => CommonChance + RareChance + EpicChance + UniqueChance >= Certain;

    /// <summary>The items are certain to be of one rarity.</summary>
    public bool IsGuaranteedRarity => All.Any(rarity => GetChance(rarity) >= Certain);

    public IReadOnlyList<MetagameRarityType> Rarities => Choices[(CommonChance > 0 ? 1 : 0) + (RareChance > 0 ? 2 : 0) + (EpicChance > 0 ? 4 : 0) + (UniqueChance > 0 ? 8 : 0)];

    private bool IsRough => Amount > Step && !IsGuaranteedRarity;

    public float GetChance(MetagameRarityType rarity) => rarity switch
    {
        MetagameRarityType.Common => CommonChance,
        MetagameRarityType.Rare => RareChance,
        MetagameRarityType.Epic => EpicChance,
        MetagameRarityType.Unique => UniqueChance,
        _ => 0,
    };

    /// <summary>The chances beside that of a new character, who may come in the place of an item: of one that is certain, else of an epic one.</summary>
    public ChestItemInfo MakeRoomFor(float newCharChance) => this switch
    {
        _ when newCharChance <= 0 => this,
        { CommonChance: >= Certain } => this with { CommonChance = CommonChance - newCharChance },
        { RareChance: >= Certain } => this with { RareChance = RareChance - newCharChance },
        { UniqueChance: >= Certain } => this with { UniqueChance = UniqueChance - newCharChance },
        _ => this with { EpicChance = MathF.Max(0, EpicChance - newCharChance) },
    };

    /// <summary>The rarity of one item; none when it does not come.</summary>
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
