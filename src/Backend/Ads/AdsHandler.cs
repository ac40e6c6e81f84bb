using Backend.Clans;
using Backend.Hosting;
using Backend.Matches;
using Backend.Players;
using Game.Account;
using Game.Account.Ads;
using Game.Account.Players;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Backend.Ads;

/// <summary>Rewards players for watching ads. Each ad counts once.</summary>
internal sealed class AdsHandler(Visit visit) : IAds, IArrival, IMatchPart
{
    private const int Multiplier = 2;
    private const int Day = 24 * 60 * 60;

    /// <summary>The shortest duration of an ad that counts. Ads last eight seconds, but stored times are rounded to whole seconds.</summary>
    private const int MinAdSeconds = 7;

    private PlayerAccount Account => visit.Account;

    private AdRecord Record => Account.Get<AdRecord>().Data;

    private AdsLuckySpinConfig LuckySpin => Account.Config.AdsConfig.LuckySpin;

    private int SpinsToday => Record.SpinDay == visit.Now / Day ? Record.SpinsToday : 0;

    /// <summary>True if an ad can still double the rewards of the player's last match.</summary>
    private bool CanMultiply => AdsRules.GetSpec(Account) != null && Account.Get<PlayerRecord>().Data is { LastMatchGold: > 0 } last && last.LastMatch != Record.MultipliedMatch;

    private bool CanSpin =>
        LuckySpin.AvailableRewards.Count > 0
        && SpinsToday < OfSegment(LuckySpin.MaxPlacementsPerDay)
        && Record.MatchesSinceSpin >= OfSegment(LuckySpin.Interval)
        && Account.Get<PlayerStats>().Data.CountMatches() >= OfSegment(LuckySpin.MinGamesBeforeFirstPlacement);

    public void Refresh()
    {
        var segment = (int)(Account.Player.Data.IsPayingUser ? AdsSegment.IAPLowValue : AdsSegment.AdsDefault);
        if (Account.Get<DataAdsSegment>().Data.Segment != segment)
            Account.Get<DataAdsSegment>().Replace(new DataAdsSegment { Segment = segment });
    }

    public void Complete(AuthenticatePlayerAnswer answer)
    {
        Record.ClearSaidCanSpin();
        Tell();
    }

    public void Leave(PlayerExitArgs result)
    {
        Record.MatchesSinceSpin++;
        Record.ClearSaidCanSpin();
        Account.Get<AdRecord>().Touch();
    }

    public async Task<PlayerAdsInfo> GetPlayerAdsInfo() => Account.Ads.Data;

    public async Task<DefaultAnswer> StartWatchingAd()
    {
        // The previous ad may have been for the wheel, and the client may have ended before it turned the wheel.
        Record.HasSpareAd |= Record.IsWatching && visit.Now - Record.BeganAt >= MinAdSeconds;
        (Record.IsWatching, Record.BeganAt) = (true, visit.Now);
        Account.Get<AdRecord>().Touch();
        return new DefaultAnswer();
    }

    public async Task<WatchAdAnswer> WatchAd()
    {
        var road = AdsRules.GetActiveRoad(Account, visit.Now) ?? throw new RequestException(QuenzaCodes.NotFound, "The player sees no ads.");

        // A retry: the client may have ended before the first answer arrived.
        if (!Record.IsWatching)
            return Record.LastAnswer is { } last && last.AdsRewardRoadStartsAt == road.StartsAt ? last : throw new RequestException(QuenzaCodes.PreconditionFailed, "No ad has begun.");

        if (!AdsRules.CanWatch(Account, visit.Now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The road has no more rewards.");

        UseAd();
        var rewards = RandomRewards.Earn(Account, [AdsRules.GetNextReward(Account, visit.Now)], visit.Now, visit.Random);
        AdsRules.SetWatched(Account, AdsRules.GetWatched(Account, visit.Now) + 1, visit.Now);
        return Record.LastAnswer = new WatchAdAnswer { Rewards = { rewards }, AmountOfWatchedAds = Account.Ads.Data.AmountOfWatchedAds, AdsRewardRoadStartsAt = road.StartsAt };
    }

    public async Task<DefaultAnswer> RequestMultiplyRewardsUsingAds()
    {
        Tell();
        return new DefaultAnswer();
    }

    public async Task<AdsMultiplyRewardsAnswer> MultiplyRewardsUsingAd(AdsMultiplyRewardsArgs args)
    {
        var last = Account.Get<PlayerRecord>().Data;
        if (!CanMultiply || args.MatchId != last.LastMatch)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "Nothing of this match can be multiplied.");

        UseAd();
        Record.MultipliedMatch = last.LastMatch;
        Account.Wallet.EarnGold((Multiplier - 1) * last.LastMatchGold);
        return new AdsMultiplyRewardsAnswer { Multiplier = Multiplier };
    }

    public async Task<DefaultAnswer> SpeedUpCrateUsingAds(AdsSpeedUpCrateArgs args)
    {
        UseAd();
        CrateAdRules.SpeedUp(Account, args.Slot, visit.Now);
        new ChestHelpHandler(visit).TellSooner();
        return new DefaultAnswer();
    }

    public async Task<AdsLuckySpinAnswer> ApplyLuckySpin()
    {
        var isSpareAdGood = Record.HasSpareAd && CanSpin;

        // A retry: the client may have ended before the first answer arrived.
        if (!Record.IsWatching && !isSpareAdGood && Record.LastSpin is { } last)
            return last;

        if (!CanSpin)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot turn the wheel now.");

        if (Record.IsWatching || !isSpareAdGood)
            UseAd();

        Record.HasSpareAd = false;
        Account.Get<AdRecord>().Touch();
        Record.ClearSaidCanSpin();
        (Record.SpinDay, Record.SpinsToday, Record.MatchesSinceSpin) = (visit.Now / Day, SpinsToday + 1, 0);
        var slice = DrawSlice();
        var reward = RandomRewards.Earn(Account, [AdsRules.OfLeague(Account, slice.Reward, slice.AmountByLeague)], visit.Now, visit.Random)[0];
        return Record.LastSpin = new AdsLuckySpinAnswer { Reward = reward, Index = slice.Position };
    }

    /// <summary>Tells the client which rewards ads can bring now.</summary>
    private void Tell()
    {
        visit.Send(IAds.SegmentReceived, Account.Get<DataAdsSegment>().Data);
        visit.Send(IAds.CanMultiplyRewards, new DataAdsMultiplyRewards { CanMultiplyRewards = AdsRules.GetSpec(Account) != null, Probability = 1 });
        TellOfWheel();
    }

    /// <summary>Tells the client whether the wheel is available, only when that changes:
    /// with each message the client draws anew whether to show the wheel.</summary>
    private void TellOfWheel()
    {
        var canSpin = CanSpin;
        if (Record.HasSaidCanSpin && Record.SaidCanSpin == canSpin)
            return;

        Record.SaidCanSpin = canSpin;
        Account.Get<AdRecord>().Touch();
        visit.Send(IAds.CanUseLuckySpin, new DataAdsLuckySpin
        {
            CanUseLuckySpin = canSpin,
            FeatureProbabilities = OfSegment(LuckySpin.Probability),
            RewardsProbabilities = { LuckySpin.AvailableRewards.Select(GetChance) },
        });
    }

    /// <summary>Marks the watched ad as used, so that it counts only once.</summary>
    private void UseAd()
    {
        if (!Record.IsWatching)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "No ad has begun.");

        // No check for a player in the same process as the server: cheating there harms nobody else.
        if (visit.Transaction.Origin != null && visit.Now - Record.BeganAt is >= 0 and < MinAdSeconds)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The ad is not over.");

        Record.IsWatching = false;
        Account.Get<AdRecord>().Touch();
    }

    private AdsLuckySpinReward DrawSlice()
    {
        var roll = visit.Random.NextSingle() * LuckySpin.AvailableRewards.Sum(GetChance);
        return LuckySpin.AvailableRewards.FirstOrDefault(slice => (roll -= GetChance(slice)) < 0) ?? LuckySpin.AvailableRewards[^1];
    }

    private float GetChance(AdsLuckySpinReward slice) =>
        slice.ProbabilityByLeague.Count == 0 ? 0 : slice.ProbabilityByLeague[Math.Clamp((int)Account.Player.Data.League - 1, 0, slice.ProbabilityByLeague.Count - 1)];

    /// <summary>Picks the value for the player's ad segment. Segments beyond the list get the last value.</summary>
    private T? OfSegment<T>(IReadOnlyList<T> values) => values.Count == 0 ? default : values[Math.Min((int)AdsRules.GetSegment(Account), values.Count - 1)];
}
