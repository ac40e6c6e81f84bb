using Game.Account.BattlePass;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>The road of a battle pass with its two lanes, and the player on it.</summary>
/// <remarks>Places on it count in tiers, however many points lie between two of them: 2.5 is halfway from the third to the fourth. It begins one before the first.</remarks>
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

    /// <summary>Its lanes go on beyond the last tier.</summary>
    [Bind] public float Beyond => End + 12;

    /// <summary>The player, whose last points are counted when he looks.</summary>
    public RoadRunner Runner { get; }

    [Bind] public float Place => Runner.Place;
    [Bind] public int ShownScore => Runner.Score;

    /// <summary>Stands where the player last saw himself.</summary>
    public void Hold()
    {
        var pass = Caches.BattlePassRoadCache;
        Runner.Hold(pass.LastSeenScore);
        pass.MarkScoreSeen();
    }

    /// <summary>The tier whose reward can be fetched now; -1 without one.</summary>
    public int GetOpenTier(bool isPremium) => isPremium ? _openPremium.Value : _openFree.Value;

    /// <summary>Where there is something to do: the next reward that can be fetched, or else the player himself.</summary>
    /// <param name="last">The lane in which he has fetched the last one, and would go on.</param>
    public float GetGoal(LastCollectedEnum last = LastCollectedEnum.None)
    {
        var (premium, free) = (_openPremium.Value, _openFree.Value);
        return premium < 0 && free < 0 ? Place
            : premium < 0 || (free >= 0 && (last == LastCollectedEnum.Free || (last == LastCollectedEnum.None && free < premium))) ? free
            : premium;
    }

    /// <summary>What stands out nearest to a tier, and is still ahead of the player; the last such reward if he has passed them all.</summary>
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

/// <summary>The lane in which the player has fetched his last reward.</summary>
public enum LastCollectedEnum
{
    None,
    Premium,
    Free,
}

/// <summary>A number of points on the road, and what they bring in each lane.</summary>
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

/// <summary>What a tier brings in one of the two lanes.</summary>
public sealed partial class BattlePassRoadRewardModel(BattlePassRoadViewModel road, int index, PlayerBattlePassPoint tier, bool isPremium)
{
    private readonly Derived<Reward?> _foreseen = new(() => tier.Rewards?.Rewards is [var reward, ..] ? RewardPictures.Foresee(reward) : null);

    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    public int Index => index;
    public int ScoreRequired => tier.ScoreRequired;

    [Bind] public bool IsPremium => isPremium;

    /// <summary>Of several, the first is shown.</summary>
    [Bind] public Reward? Reward => IsCollected ? tier.Rewards?.Rewards.FirstOrDefault() : _foreseen.Value;

    [Bind] public bool IsBig => tier.IsBigReward;
    [Bind] public bool IsCollected => (isPremium ? Caches.BattlePassRoadCache.PremiumClaimed : Caches.BattlePassRoadCache.FreeClaimed) >= tier.ScoreRequired;

    /// <summary>The only reward of its lane that can be fetched now.</summary>
    [Bind] public bool IsReady => road.GetOpenTier(isPremium) == index && road.Place >= index;

    /// <summary>The player has earned it, and gets it as soon as he has fetched what comes before.</summary>
    [Bind] public bool IsWaiting => !IsReady && !IsCollected && !IsLocked && !IsAhead;

    /// <summary>Only subscribers get it.</summary>
    [Bind] public bool IsLocked => isPremium && !IsCollected && !Caches.SubscriptionCache.IsSubscriber;

    /// <summary>The player has yet to come so far.</summary>
    [Bind] public bool IsAhead => road.Place < index;

    [Bind] public string Name => Reward?.GetLocalizedName() ?? "";

    /// <summary>The name of what has no amount.</summary>
    [Bind] public string Caption => Reward is { Category: RewardCategory.Sticker } ? Name : "";

    [Bind] public string Title => Localize("tier_reward", index + 1);
}
