using Game.Account.Chests;
using Game.Account.PiggyBank;
using Game.Account.Shop;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.PiggyBank;

/// <summary>The player's piggy bank. Opened chests add points to it.</summary>
public sealed partial class MetagamePiggyBankCache : MetagameCache<MetagamePiggyBankCache, DataPiggyBank>
{
    private const float Percent = 100;

    private (int? Before, int Delta) _shown;

    public MetagamePiggyBankCache(MetagameCacheCollection caches) : base(caches)
    {
        Hear<PiggyBankGrown>(Follow);
        React(() => PiggyBankRules.IsOver(Account, Clock.Now()), _ => NotifyObservers());
    }

    [Dependency] private static partial GameAnalytics Analytics { get; }

    public bool IsFeatureActive => PiggyBankRules.IsActive(Account);
    public int CurrentLevel => Data.Level;
    public int CurrentPoints => PiggyBankRules.GetPoints(Account, Clock.Now());
    public int MaxPoints => PiggyBankRules.GetMaxPoints(Account);

    /// <summary>The collected share of the maximum, from 0 to 1.</summary>
    public double FillPercentage => PiggyBankRules.GetFillPercentage(Account, Clock.Now());

    /// <summary>The league that determines the contents.</summary>
    public int PiggyBankLeague => Data.League;

    public long StartedAt => Data.StartedAt;

    /// <summary>When a full bank is emptied if the player has not opened it, in Unix seconds.</summary>
    public long ExpiresAt => Data.ExpiresAt;

    public bool IsFull => PiggyBankRules.IsFull(Account, Clock.Now());
    public bool CanBeOpened => PiggyBankRules.CanBeOpened(Account, Clock.Now());

    /// <summary>How long a full bank can be opened, in seconds.</summary>
    public int TimeToOpen => PiggyBankRules.GetContents(Account)?.ExpirationTime ?? 0;

    public BuyInfo? BuyInfo => PiggyBankRules.GetContents(Account)?.BuyInfo;

    /// <summary>The price in gems. Has no meaning if the bank costs real money.</summary>
    public int CostToOpen => (int)(BuyInfo?.Price ?? 0);

    public bool IsIap => PiggyBankRules.IsIap(Account);

    /// <summary>The contents that the player would get now.</summary>
    public PiggyBankPrizes CurrentPiggyBankPrizes => PiggyBankRules.GetPrizes(Account, Clock.Now());

    /// <summary>The chest whose odds determine further contents of the bank; null for most banks.</summary>
    public ChestPopupInfo? ChestPopupInfo => PiggyBankRules.GetFullPrizes(Account, Clock.Now()).ChestPopupInfo;

    /// <summary>The points when a screen last showed the bank filling up.</summary>
    public int PointsBefore => Shown.Before ?? CurrentPoints;

    /// <inheritdoc cref="PointsBefore"/>
    public double FillPercentageBeforeAddingPoints => (double)PointsBefore / MaxPoints;

    /// <summary>The points that chests have added since then, also those that did not fit into a full bank.</summary>
    public int PointsDelta => Shown.Delta;

    /// <summary>The contents of a bank that the player is paying for with real money; null before and after.</summary>
    public OpenPiggyBankAnswer? OpenPiggyBankAnswer { get; internal set; }

    /// <summary>The number of logins in this session when <see cref="OpenPiggyBankAnswer"/> arrived.</summary>
    internal int LoginOfAnswer { get; set; }

    private (int? Before, int Delta) Shown
    {
        get
        {
            Changes.Read();
            return _shown;
        }
        set
        {
            _shown = value;
            Changes.Raise();
        }
    }

    public override void UpdateCache(DataPiggyBank? data)
    {
        Shown = default;
        base.UpdateCache(data);
    }

    public void ResetPiggyPointsBefore() => Shown = (null, Shown.Delta);

    public void ResetPiggyPointsDelta() => Shown = (Shown.Before, 0);

    public int GetChestPoints(string chestType) => Config.PiggyBankConfig.GetChestPoints(chestType);

    public void MarkPiggyBankFullAnimationPlayed() => (PlayerPreferences.ShouldPlayPiggyBankFullAnimation, PlayerPreferences.PlayedPiggyBankFullAnimation) = (false, true);

    public void ResetPiggyBankFullAnimationPlayed() => (PlayerPreferences.ShouldPlayPiggyBankFullAnimation, PlayerPreferences.PlayedPiggyBankFullAnimation) = (false, false);

    /// <summary>The bank as a product of the shop.</summary>
    public ShopProduct GetPiggyBankShopProduct() => new(Account, new Product { BuyInfo = BuyInfo }, ShopSections.PiggyBank);

    private void Follow(PiggyBankGrown grown)
    {
        Shown = (Shown.Before ?? grown.Before, Shown.Delta + grown.Added);
        if (IsFull && !PlayerPreferences.PlayedPiggyBankFullAnimation)
            PlayerPreferences.ShouldPlayPiggyBankFullAnimation = true;

        if (grown.Before >= MaxPoints)
            return;

        Analytics.Send(new ModifiedPoints(grown.Added, Percent * grown.Before / MaxPoints, Percent * (float)FillPercentage, CurrentLevel, PiggyBankLeague));
        if (IsFull)
            Analytics.Send(new Filled(CostToOpen, CurrentLevel, PiggyBankLeague));
    }

    [AnalyticsEvent("PiggyBankModifiedPoints", HasCapitalKeys = true)]
    private sealed record ModifiedPoints(int AddedPoints, float OldPercentage, float NewPercentage, int PiggyBankLevel, int PiggyBankLeague);

    [AnalyticsEvent("FillPiggyBank", HasCapitalKeys = true)]
    private sealed record Filled(int CostToOpen, int PiggyBankLevel, int PiggyBankLeague);
}
