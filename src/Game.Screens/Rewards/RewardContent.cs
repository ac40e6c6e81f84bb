using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>Everything that one ceremony shows, in the order in which it comes.</summary>
public sealed class RewardContent
{
    private readonly MetagameCacheCollection _caches;
    private readonly RewardsDelta _news;
    private readonly HashSet<string> _greeted = [];

    /// <param name="news">What the player did not have before.</param>
    /// <param name="caches">Have the rewards already.</param>
    public RewardContent(IEnumerable<Reward> rewards, RewardsDelta news, MetagameCacheCollection caches)
    {
        (_caches, _news, OriginalRewards) = (caches, news, [.. rewards.Where(static reward => reward.Category != RewardCategory.Empty)]);
        All = [.. Merge(OriginalRewards).Select(Describe).OrderBy(static reward => reward.Type).ThenByDescending(static reward => reward.IsNew).ThenByDescending(static reward => reward.Rarity)];
        Steps = [.. All.DistinctBy(static reward => IsSeries(reward.Type) ? (object)reward.Type : reward)];
    }

    public IReadOnlyList<Reward> OriginalRewards { get; }

    /// <summary>Each reward by itself.</summary>
    public IReadOnlyList<CeremonyReward> All { get; }

    /// <summary>What is announced, one after the other.</summary>
    public IReadOnlyList<CeremonyReward> Steps { get; }

    /// <summary>The only thing that there is, if it has room on a coin; things that animals get stand beside each other, and instincts have a ceremony of their own.</summary>
    public CeremonyReward? CoinPrize => Steps is [{ Type: not (RewardType.Items or RewardType.PrimalInstinct) } prize] ? prize : null;

    public bool IsEmpty => All.Count == 0;

    /// <summary>What is announced together.</summary>
    public IReadOnlyList<GachaRow> GetSeries(RewardType type) => IsSeries(type) ? GachaRow.Arrange(All.Where(reward => reward.Type == type)) : [];

    /// <summary>By how much a chest shines.</summary>
    public MetagameRarityType HighestRewardRarity => All.Select(static reward => reward.Rarity).DefaultIfEmpty().Max();

    /// <summary>How much there is of a currency.</summary>
    public long Sum(string currency) => OriginalRewards.Where(reward => reward.IsCurrency && reward.Type == currency).Sum(static reward => (long)reward.Amount);

    /// <summary>Each currency and each item of an animal comes once, with the sum, but for what something has raised: that is counted by itself.</summary>
    private static IEnumerable<Reward> Merge(IEnumerable<Reward> rewards) =>
        from reward in rewards.Select(static (reward, index) => (reward, index))
        let kind = reward.reward is { Category: RewardCategory.Currency or RewardCategory.Seasonal or RewardCategory.Energy or RewardCategory.Item, Metadata: not { Multipliers.Count: > 0 } } ? -1 : reward.index
        group reward.reward by (kind, reward.reward.Category, reward.reward.Type, reward.reward.ReceiverChar) into same
        select same.Count() == 1 ? same.First() : new Reward(same.First()) { Key = "", Amount = (uint)Math.Min(uint.MaxValue, same.Sum(static reward => (long)reward.Amount)) };

    private static bool IsSeries(RewardType type) => type == RewardType.Items;

    private CeremonyReward Describe(Reward reward)
    {
        var isNew = IsNew(reward);
        return new CeremonyReward(GetRewardType(reward, isNew), reward, isNew, _caches);
    }

    private static RewardType GetRewardType(Reward reward, bool isNew) => reward.Category switch
    {
        RewardCategory.Character => isNew ? RewardType.NewChar : RewardType.RepeatedChar,
        RewardCategory.Treats => RewardType.Treats,
        RewardCategory.Skin => RewardType.NewSkin,
        RewardCategory.UnlockFeature => RewardType.UnlockedFeature,
        RewardCategory.Sticker => RewardType.NewSticker,
        RewardCategory.Item => RewardType.Items,
        RewardCategory.PrimalInstinct => RewardType.PrimalInstinct,
        RewardCategory.Pack => RewardType.Pack,
        _ => RewardType.Currency,
    };

    /// <summary>Of several rewards for somebody new, the first one brings him.</summary>
    private bool IsNew(Reward reward) => reward.Category switch
    {
        RewardCategory.Character => _news.NewEarnedCharacters.Contains(reward.Type) && _greeted.Add(reward.Type),
        RewardCategory.Item => _news.NewEarnedItems.Contains((reward.ReceiverChar, reward.Type)) && _greeted.Add($"{reward.Type} {reward.ReceiverChar}"),
        RewardCategory.Skin or RewardCategory.Sticker or RewardCategory.PrimalInstinct or RewardCategory.UnlockFeature => true,
        _ => false,
    };
}
