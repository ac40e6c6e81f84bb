using Game.Account.BattlePass;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>The road of a battle pass with its two lanes, and the player's position on it.</summary>
/// <remarks>Positions are measured in tiers, not in points: 2.5 is halfway from the third tier to the fourth. The road begins at -1.</remarks>
public sealed partial class BattlePassRoadViewModel
{
    private const int Start = -1;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    private readonly Derived<int> _openPremium, _openFree;

    public BattlePassRoadViewModel()
    {
        var (premium, free) = (Caches.BattlePassRoadCache.PremiumRoad, Caches.BattlePassRoadCache.FreeRoad);
        Tiers = [.. Enumerable.Range(0, Math.Max(premium.Count, free.Count)).Select(index => new BattlePassTier(this, index, premium.ElementAtOrDefault(index), free.ElementAtOrDefault(index)))];
        Runner = new([0, .. Tiers.Select(static tier => tier.Points)], static () => Caches.BattlePassRoadCache.Score, Start);
        _openPremium = new(() => FindOpen(isPremium: true));
        _openFree = new(() => FindOpen(isPremium: false));
    }

    [Bind] public IReadOnlyList<BattlePassTier> Tiers { get; }
    [Bind] public float Begin => Start;
    [Bind] public float End => Tiers.Count - 1;

    /// <summary>The end of the drawn lanes, which go on beyond the last tier.</summary>
    [Bind] public float Beyond => End + 12;

    /// <summary>The player's figure, which moves along newly won points when the player opens the road.</summary>
    public RoadRunner Runner { get; }

    [Bind] public float Place => Runner.Place;
    [Bind] public int ShownScore => Runner.Score;

    /// <summary>Puts the player's figure where the player last saw it.</summary>
    public void Hold()
    {
        var pass = Caches.BattlePassRoadCache;
        Runner.Hold(pass.LastSeenScore);
        pass.MarkScoreSeen();
    }

    /// <summary>The tier whose reward can be claimed now; -1 without one.</summary>
    public int GetOpenTier(bool isPremium) => isPremium ? _openPremium.Value : _openFree.Value;

    /// <summary>The position to scroll to: the next reward that can be claimed, or else the player's own position.</summary>
    /// <param name="last">The lane of the last claimed reward, in which the player goes on.</param>
    public float GetGoal(LastCollectedEnum last = LastCollectedEnum.None)
    {
        var (premium, free) = (_openPremium.Value, _openFree.Value);
        return premium < 0 && free < 0 ? Place
            : premium < 0 || (free >= 0 && (last == LastCollectedEnum.Free || (last == LastCollectedEnum.None && free < premium))) ? free
            : premium;
    }

    /// <summary>The special tier nearest to a given tier and still ahead of the player; the last special tier if all are passed.</summary>
    public BattlePassTier? FindBigTier(int near)
    {
        var big = Tiers.Where(static tier => tier.IsBig).ToArray();
        return big.Where(tier => tier.Index > Place).MinBy(tier => Math.Abs(tier.Index - near)) ?? big.LastOrDefault() ?? Tiers.LastOrDefault();
    }

    private int FindOpen(bool isPremium) =>
        BattlePassRules.FindOpenTier(Caches.Account, isPremium, Caches.Clock.Now()) is { } open
            ? Tiers.FirstOrDefault(tier => (isPremium ? tier.Premium : tier.Free)?.ScoreRequired == open.ScoreRequired)?.Index ?? -1
            : -1;
}

/// <summary>The lane in which the player has claimed the last reward.</summary>
public enum LastCollectedEnum
{
    None,
    Premium,
    Free,
}

/// <summary>A score on the road, and the reward for it in each lane.</summary>
public sealed partial class BattlePassTier
{
    private readonly BattlePassRoadViewModel _road;

    public BattlePassTier(BattlePassRoadViewModel road, int index, PlayerBattlePassPoint? premium, PlayerBattlePassPoint? free)
    {
        (_road, Index, Points) = (road, index, (premium ?? free)!.ScoreRequired);
        Premium = premium == null ? null : new BattlePassRoadRewardModel(road, index, premium, isPremium: true);
        Free = free == null ? null : new BattlePassRoadRewardModel(road, index, free, isPremium: false);
    }

    public int Index { get; }
    [Bind] public int Points { get; }

    [Bind] public BattlePassRoadRewardModel? Premium { get; }
    [Bind] public BattlePassRoadRewardModel? Free { get; }

    [Bind] public bool IsReached => _road.Place >= Index;
    [Bind] public bool IsBig => Premium is { IsBig: true } || Free is { IsBig: true };
}

/// <summary>The reward of a tier in one of the two lanes.</summary>
public sealed partial class BattlePassRoadRewardModel(BattlePassRoadViewModel road, int index, PlayerBattlePassPoint tier, bool isPremium)
{
    private readonly Derived<Reward?> _foreseen = new(() => tier.Rewards?.Rewards is [var reward, ..] ? RewardPictures.Foresee(reward) : null);

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    public int Index => index;
    public int ScoreRequired => tier.ScoreRequired;

    [Bind] public bool IsPremium => isPremium;

    /// <summary>The first reward, if the tier has several.</summary>
    [Bind] public Reward? Reward => IsCollected ? tier.Rewards?.Rewards.FirstOrDefault() : _foreseen.Value;

    [Bind] public bool IsBig => tier.IsBigReward;
    [Bind] public bool IsCollected => (isPremium ? Caches.BattlePassRoadCache.PremiumClaimed : Caches.BattlePassRoadCache.FreeClaimed) >= tier.ScoreRequired;

    /// <summary>Whether this is the one reward of its lane that can be claimed now.</summary>
    [Bind] public bool IsReady => road.GetOpenTier(isPremium) == index && road.Place >= index;

    /// <summary>Whether the player has earned the reward but has to claim an earlier one first.</summary>
    [Bind] public bool IsWaiting => !IsReady && !IsCollected && !IsLocked && !IsAhead;

    /// <summary>Whether the reward needs a subscription that the player lacks.</summary>
    [Bind] public bool IsLocked => isPremium && !IsCollected && !Caches.SubscriptionCache.IsSubscriber;

    /// <summary>Whether the player has not reached the tier yet.</summary>
    [Bind] public bool IsAhead => road.Place < index;

    [Bind] public string Name => Reward is { } reward ? RewardView.GetTitle(reward, Pictures.Characters) : "";

    /// <summary>The name of a single reward, such as a chest, in place of its amount.</summary>
    [Bind] public string Caption => Reward is { } reward && (reward.Category == RewardCategory.Sticker || reward.GetAmount() == 1) ? Name : "";

    [Bind] public string Title => Localize("tier_reward", index + 1);
}
