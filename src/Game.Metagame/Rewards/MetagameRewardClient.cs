using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame.Characters;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Rewards;

/// <summary>Gives players on their side what the server has given them, and does what follows from it.</summary>
public sealed partial class MetagameRewardClient
{
    [Dependency] private partial MetagameInventoryClient Inventory { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial CharacterReports Analytics { get; }
    [Dependency] private static partial GameAnalytics Reports { get; }

    /// <summary>Adds rewards to the player's caches, or to those of a preview.</summary>
    /// <param name="rewards">Each says exactly what it is.</param>
    /// <param name="price">What the player has paid for them.</param>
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

    /// <summary>Rewards that the account has already, since a login has brought them.</summary>
    public CollectedRewards Recognize(IReadOnlyList<Reward> rewards) => new(rewards, RewardRules.Recognize(Caches.Account, rewards, Caches.Clock.Now()));

    /// <summary>Reports what the player has got, and puts the first new skin on.</summary>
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
        if (news.NewEarnedSkins is [var (wearer, skin), ..])
            Wear(wearer, skin).Forget();
    }

    /// <summary>Books something on the account, and reports what that has cost the player or brought him.</summary>
    public void Book(Action change)
    {
        var wallet = Caches.Account.Wallet;
        var (gems, gold) = (wallet.Gems, wallet.Gold);
        change();
        ReportWallet(wallet.Gems - gems, wallet.Gold - gold);
    }

    /// <summary>Reports what the player has earned, or spent, of what he pays with.</summary>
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
