using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame.Characters;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Rewards;

/// <summary>Adds the server's rewards to the client's account, and reports them to analytics.</summary>
public sealed partial class MetagameRewardClient
{
    [Dependency] private partial MetagameInventoryClient Inventory { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial CharacterReports Analytics { get; }
    [Dependency] private static partial GameAnalytics Reports { get; }

    /// <summary>Adds rewards to the player's caches, or to the caches of a preview.</summary>
    /// <param name="rewards">Must be drawn: no random rewards.</param>
    /// <param name="price">The price to deduct; null if it was already paid or there is none.</param>
    public CollectedRewards AddRewardsToCaches(MetagameCacheCollection caches, IReadOnlyList<Reward> rewards, ShopCurrency? price = null)
    {
        var now = caches.Clock.Now();
        RewardsDelta news;
        using (caches.Account.Hold())
        {
            price?.Pay(caches.Account, now);
            news = RewardRules.Earn(caches.Account, rewards, now);
        }

        if (caches == Caches)
            Follow(rewards, price ?? ShopCurrency.Zero, news);

        return new CollectedRewards(rewards, news);
    }

    /// <summary>Describes rewards that the account already contains because a login has loaded them.</summary>
    public CollectedRewards Recognize(IReadOnlyList<Reward> rewards) => new(rewards, RewardRules.Recognize(Caches.Account, rewards, Caches.Clock.Now()));

    /// <summary>Reports new rewards to analytics, and puts on the first new skin whose character the player has.</summary>
    internal void Follow(IReadOnlyList<Reward> rewards, ShopCurrency price, RewardsDelta news)
    {
        ReportWallet(rewards.GetGemRewards() - price.Gems, rewards.GetGoldRewards() - price.Gold, rewards.GetEnergyRewards());
        foreach (var charId in news.NewEarnedCharacters)
            Analytics.UnlockCharacter(charId);

        foreach (var (charId, skinId) in news.NewEarnedSkins)
            Analytics.UnlockSkin(charId, skinId);

        foreach (var reward in news.NewPrimalInstincts)
            Analytics.UnlockPrimalInstinct(reward.Type);

        foreach (var (owner, item) in news.NewEarnedItems)
            Analytics.UnlockItem($"{owner}_{item}");

        Session.WonNewChar |= news.NewEarnedCharacters.Count > 0;
        Session.WonNewSkin |= news.NewEarnedSkins.Count > 0;
        if (news.NewEarnedSkins.Where(skin => Caches.InventoryCache.HasSkin(skin.CharId, skin.SkinId)).ToArray() is [var (wearer, skin), ..])
            Wear(wearer, skin).Forget();
    }

    /// <summary>Carries out a change of the account, and reports the gems and gold that the player has gained or lost by it.</summary>
    public void Book(Action change)
    {
        var wallet = Caches.Account.Wallet;
        var (gems, gold) = (wallet.Gems, wallet.Gold);
        change();
        ReportWallet(wallet.Gems - gems, wallet.Gold - gold);
    }

    /// <summary>Reports gained (positive) or spent (negative) currencies.</summary>
    public void ReportWallet(int gems = 0, int gold = 0, int energy = 0)
    {
        var player = Caches.PlayerCache;
        if (gems != 0)
            Reports.Send(new CurrencyVariation("hard", player.Gems, gems));

        if (gold != 0)
            Reports.Send(new CurrencyVariation("soft", player.Gold, gold));

        if (energy != 0)
            Reports.Send(new EnergyChanged("energy", player.EventEnergyAmount, energy));
    }

    private async Task Wear(string charId, uint skinId)
    {
        await Inventory.ChangeCharacterActiveSkin(charId, skinId);
        Analytics.ChangeCharacterActiveSkin(charId, skinId);
    }

    /// <param name="Kind">"hard" for gems, "soft" for gold.</param>
    [AnalyticsEvent("CurrencyVariation")]
    private sealed record CurrencyVariation(string Kind, int BalanceAfter, int Delta);

    [AnalyticsEvent("EnergyVariation")]
    private sealed record EnergyChanged(string Kind, uint BalanceAfter, int Delta);
}
