using Game.Account.Chests;
using Game.Account.PiggyBank;
using Game.Account.Shop;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.PiggyBank;

/// <summary>What the player has saved in his piggy bank.</summary>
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

    /// <summary>From 0 to 1.</summary>
    public double FillPercentage => PiggyBankRules.GetFillPercentage(Account, Clock.Now());

    /// <summary>The league by which the contents go.</summary>
    public int PiggyBankLeague => Data.League;

    public long StartedAt => Data.StartedAt;

    /// <summary>When a full bank will be empty again, in Unix seconds.</summary>
    public long ExpiresAt => Data.ExpiresAt;

    public bool IsFull => PiggyBankRules.IsFull(Account, Clock.Now());
    public bool CanBeOpened => PiggyBankRules.CanBeOpened(Account, Clock.Now());

    /// <summary>How long a full bank can be opened, in seconds.</summary>
    public int TimeToOpen => PiggyBankRules.GetContents(Account)?.ExpirationTime ?? 0;

    public BuyInfo? BuyInfo => PiggyBankRules.GetContents(Account)?.BuyInfo;

    /// <summary>In gems, unless the bank is opened for real money.</summary>
    public int CostToOpen => (int)(BuyInfo?.Price ?? 0);

    public bool IsIap => PiggyBankRules.IsIap(Account);

    /// <summary>What the player would get now.</summary>
    public PiggyBankPrizes CurrentPiggyBankPrizes => PiggyBankRules.GetPrizes(Account, Clock.Now());

    /// <summary>The chest whose contents add to those of the bank; none most of the time.</summary>
    public ChestPopupInfo? ChestPopupInfo => PiggyBankRules.GetFullPrizes(Account, Clock.Now()).ChestPopupInfo;

    /// <summary>What was in the bank when a screen last showed it filling.</summary>
    public int PointsBefore => Shown.Before ?? CurrentPoints;

    /// <inheritdoc cref="PointsBefore"/>
    public double FillPercentageBeforeAddingPoints => (double)PointsBefore / MaxPoints;

    /// <summary>What chests have brought since then, also into a full bank.</summary>
    public int PointsDelta => Shown.Delta;

    /// <summary>What the player will get for the real money that he is paying; none once he has it.</summary>
    public OpenPiggyBankAnswer? OpenPiggyBankAnswer { get; internal set; }

    /// <summary>How often the player had logged in when he was told that.</summary>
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

    /// <summary>The bank as something to buy.</summary>
    public ShopProduct GetPiggyBankShopProduct() => new(Account, new Product { BuyInfo = BuyInfo }, ShopSections.PiggyBank);

    private void Follow(PiggyBankGrown grown)
    {
        Shown = (Shown.Before ?? grown.Before, Shown.Delta + grown.Added);
        if (IsFull && !PlayerPreferences.PlayedPiggyBankFullAnimation)
            PlayerPreferences.ShouldPlayPiggyBankFullAnimation = true;

        if (PointsBefore >= MaxPoints)
            return;

        Analytics.Send(new ModifiedPoints(grown.Added, Percent * (float)FillPercentageBeforeAddingPoints, Percent * (float)FillPercentage, CurrentLevel, PiggyBankLeague));
        if (IsFull)
            Analytics.Send(new Filled(CostToOpen, CurrentLevel, PiggyBankLeague));
    }

    [AnalyticsEvent("PiggyBankModifiedPoints", HasCapitalKeys = true)]
    private sealed record ModifiedPoints(int AddedPoints, float OldPercentage, float NewPercentage, int PiggyBankLevel, int PiggyBankLeague);

    [AnalyticsEvent("FillPiggyBank", HasCapitalKeys = true)]
    private sealed record Filled(int CostToOpen, int PiggyBankLevel, int PiggyBankLeague);
}
