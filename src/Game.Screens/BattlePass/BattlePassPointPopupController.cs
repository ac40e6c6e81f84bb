using System.Globalization;
using Engine.Ui;
using Game.Account;
using Game.Account.BattlePass;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.BattlePass;
using Game.Metagame.Connection;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>Sells the points that are missing to the next tiers. The player chooses the number of tiers.</summary>
[Screen]
public sealed partial class BattlePassPointPopupController : PopupController<BattlePassPointPopup>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameDataBattlePassRoadClient Client { get; }
    [Dependency] private partial AccountRefresh Truth { get; }
    [Dependency] private partial CurrencyOffers Missing { get; }
    [Dependency] private partial PremiumPass PremiumPass { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private readonly Derived<IReadOnlyList<Reward>> _rewards, _premiumRewards;
    private Reaction<bool>? _ending;

    public BattlePassPointPopupController()
    {
        _rewards = new(() => List([.. IsSubscriber ? FindBought(Pass.PremiumRoad, Score) : [], .. FindBought(Pass.FreeRoad, Score)]));
        _premiumRewards = new(() => IsSubscriber ? [] : List(FindBought(Pass.PremiumRoad, Pass.PremiumClaimed)));
    }

    /// <summary>The number of tiers that the player wants to buy.</summary>
    [Bind] public partial int Tiers { get; private set; } = 1;

    /// <summary>
    /// The score before a running purchase. Bought points count before the server confirms; the popup keeps showing the chosen purchase.
    /// </summary>
    [Bind] public partial int? Before { get; private set; }

    [Bind] public bool IsBuying => Before != null || Client.IsBuying;

    /// <summary>The number of tiers as the position of a slider, from 0 for one tier to 1 for the most that can be bought.</summary>
    [Bind]
    public float Share
    {
        get => MostTiers > 1 ? (Tiers - 1) / (float)(MostTiers - 1) : 0;
        set => Tiers = 1 + (int)MathF.Round(Math.Clamp(value, 0, 1) * (MostTiers - 1));
    }

    [Bind] public int MostTiers => Math.Min(Caches.Account.Config.BattlePassRoadConfig.MaxTiersBuyAtATime, Ahead.Count());
    [Bind] public bool HasChoice => MostTiers > 1;
    [Bind] public bool CanTakeMore => Tiers < MostTiers;
    [Bind] public bool CanTakeLess => Tiers > 1;

    [Bind] public string Title => Localize("reach_tier", Pass.PremiumRoad.Count - Ahead.Count() + Tiers);
    [Bind] public string Amount => Localize(Tiers == 1 ? "tier_number_singular" : "tier_number", Tiers);

    /// <summary>The rewards of the bought tiers: those of both lanes, or without a premium pass those of the free lane.</summary>
    [Bind] public IReadOnlyList<Reward> Rewards => _rewards.Value;

    /// <summary>The further rewards that a premium pass would add now.</summary>
    [Bind] public IReadOnlyList<Reward> PremiumRewards => _premiumRewards.Value;

    [Bind] public bool IsSubscriber => Caches.SubscriptionCache.IsSubscriber;
    [Bind] public bool CanSubscribe => PremiumPass.IsForSale;
    [Bind] public string Price => Cost.ToString(CultureInfo.InvariantCulture);
    [Bind] public bool CanPay => Caches.PlayerCache.Gems >= Cost;

    private MetagameBattlePassRoadCache Pass => Caches.BattlePassRoadCache;
    private IEnumerable<PlayerBattlePassPoint> Ahead => Pass.PremiumRoad.Where(tier => tier.ScoreRequired > Score);
    private int Score => Before ?? Pass.Score;
    private int Goal => Ahead.Take(Tiers).LastOrDefault()?.ScoreRequired ?? Score;
    private int Cost => Caches.Account.Config.BattlePassRoadConfig.GetPointsCost(Goal - Score);

    protected override void Present()
    {
        base.Present();
        this.ReportShow(interaction: BattlePassRoadViewController.Visit);

        // Points bought after the end of the season would count for the next battle pass.
        var end = (long)(BattlePassRules.Find(Caches.Account)?.EndsAt ?? 0);
        _ending = new Reaction<bool>(ViewInstance, () => Before == null && Caches.Clock.Now() >= end, isOver =>
        {
            if (isOver)
                Close();
        });
    }

    protected override void Dismiss()
    {
        _ending?.Dispose();
        this.ReportExit(interaction: BattlePassRoadViewController.Visit);
        base.Dismiss();
    }

    private IEnumerable<PlayerBattlePassPoint> FindBought(IReadOnlyList<PlayerBattlePassPoint> road, int claimed) => road.Where(tier => tier.ScoreRequired > claimed && tier.ScoreRequired <= Goal);

    /// <summary>Sorts by tier, so that rewards of both lanes are in view.</summary>
    private static IReadOnlyList<Reward> List(IEnumerable<PlayerBattlePassPoint> tiers) =>
        [.. tiers.OrderBy(static tier => tier.ScoreRequired).Select(static tier => tier.Rewards?.Rewards.FirstOrDefault()).OfType<Reward>()];

    [Handler] private void TakeMore() => Tiers = Math.Min(Tiers + 1, MostTiers);
    [Handler] private void TakeLess() => Tiers = Math.Max(Tiers - 1, 1);

    [Handler]
    private void GetPremiumPass()
    {
        this.ReportClick("GetPremiumPassButton", interaction: BattlePassRoadViewController.Visit);
        PremiumPass.Offer().Forget();
    }

    [Handler]
    private async Task Buy()
    {
        if (IsBuying)
            return;

        Before = Pass.Score;
        this.ReportClick("BuyBattlePassPointsButton", interaction: BattlePassRoadViewController.Visit);
        try
        {
            if (!await Missing.Cover("BattlePassPointPopup", new ShopCurrency(0, Cost)))
            {
                Before = null;
                return;
            }

            await Client.PurchaseBattlePassPoints(Goal - Score);
            Close();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("purchase_error", ToastMessageType.Error);
            await Task.WhenAny(Truth.Fetch());
            Before = null;
        }
    }

    [Sample] private static void Sample(PlayerAccount account) => BattlePassSamples.Furnish(account);
}
