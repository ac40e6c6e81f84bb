using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>All rewards of a ceremony, in the order in which they show.</summary>
public sealed class RewardContent
{
    private readonly MetagameCacheCollection _caches;
    private readonly RewardsDelta _news;
    private readonly HashSet<string> _greeted = [];

    /// <param name="news">The animals and items that the player did not have before.</param>
    /// <param name="caches">The account, which already contains the rewards.</param>
    public RewardContent(IEnumerable<Reward> rewards, RewardsDelta news, MetagameCacheCollection caches)
    {
        (_caches, _news, OriginalRewards) = (caches, news, [.. rewards.Where(static reward => reward.Category != RewardCategory.Empty)]);
        All = [.. Merge(OriginalRewards).Select(Describe).OrderBy(static reward => reward.Type).ThenByDescending(static reward => reward.IsNew).ThenByDescending(static reward => reward.Rarity)];
        Steps = [.. All.Where((reward, index) => !IsSeries(reward.Type) || index == 0 || All[index - 1].Type != reward.Type)];
    }

    public IReadOnlyList<Reward> OriginalRewards { get; }

    /// <summary>Each reward on its own.</summary>
    public IReadOnlyList<CeremonyReward> All { get; }

    /// <summary>The steps of the ceremony. Items share one step.</summary>
    public IReadOnlyList<CeremonyReward> Steps { get; }

    /// <summary>
    /// The only reward, if it can show on a coin; otherwise null. Items show beside their animals instead, and instincts have a ceremony of their own.
    /// </summary>
    public CeremonyReward? CoinPrize => Steps is [{ Type: not (RewardType.Items or RewardType.PrimalInstinct) } prize] ? prize : null;

    public bool IsEmpty => All.Count == 0;

    /// <summary>The rewards that share one step.</summary>
    public IReadOnlyList<GachaRow> GetSeries(RewardType type) => IsSeries(type) ? GachaRow.Arrange(All.Where(reward => reward.Type == type)) : [];

    /// <summary>The highest rarity, which decides how brightly a chest shines.</summary>
    public MetagameRarityType HighestRewardRarity => All.Select(static reward => reward.Rarity).DefaultIfEmpty().Max();

    /// <summary>The total amount of a currency.</summary>
    public long Sum(string currency) => OriginalRewards.Where(reward => reward.IsCurrency && reward.Type == currency).Sum(static reward => (long)reward.Amount);

    /// <summary>
    /// Sums up the same currencies, and an animal's tokens, treats and same items. Rewards with multipliers stay on their own, since their amount is counted up.
    /// </summary>
    private IEnumerable<Reward> Merge(IEnumerable<Reward> rewards) =>
        from reward in rewards.Select(static (reward, index) => (reward, index))
        let kind = IsAmount(reward.reward) && reward.reward.Metadata is not { Multipliers.Count: > 0 } ? -1 : reward.index
        group reward.reward by (kind, reward.reward.Category, reward.reward.Type, reward.reward.ReceiverChar) into same
        select same.Count() == 1 ? same.First() : new Reward(same.First()) { Key = "", Amount = (uint)Math.Min(uint.MaxValue, same.Sum(static reward => (long)reward.Amount)) };

    /// <summary>Whether only the amount of the reward matters. The first tokens of a new animal bring the animal itself.</summary>
    private bool IsAmount(Reward reward) => reward.Category switch
    {
        RewardCategory.Currency or RewardCategory.Seasonal or RewardCategory.Energy or RewardCategory.Item or RewardCategory.Treats => true,
        RewardCategory.Character => !_news.NewEarnedCharacters.Contains(reward.Type) || reward != OriginalRewards.First(first => first.IsCharacter && first.Type == reward.Type),
        _ => false,
    };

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

    /// <summary>Whether the reward unlocks something. If several rewards bring the same new animal or item, only the first one counts as new.</summary>
    private bool IsNew(Reward reward) => reward.Category switch
    {
        RewardCategory.Character => _news.NewEarnedCharacters.Contains(reward.Type) && _greeted.Add(reward.Type),
        RewardCategory.Item => _news.NewEarnedItems.Contains((reward.ReceiverChar, reward.Type)) && _greeted.Add($"{reward.Type} {reward.ReceiverChar}"),
        RewardCategory.Skin or RewardCategory.Sticker or RewardCategory.PrimalInstinct or RewardCategory.UnlockFeature => true,
        _ => false,
    };
}
