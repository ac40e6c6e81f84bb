using Game.Account.Chests;
using Game.Account.PiggyBank;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame.Chests;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.PiggyBank;

/// <summary>Gets out what the player has saved.</summary>
public sealed partial class MetagamePiggyBankClient
{
    private const string ChestTypeOfBank = "piggy_bank";

    private readonly MetagameRewardClient _rewards = new();

    [Dependency] private partial IPiggyBank PiggyBank { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial AccountRefresh Account { get; }

    private MetagamePiggyBankCache Cache => Caches.PiggyBankCache;

    /// <summary>Opens the bank for gems or, once the player has paid real money for it, without any.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<MetagameChestContent> OpenPiggyBank() => InFlight.Once(new Bank(), async () =>
    {
        var price = Cache.OpenPiggyBankAnswer == null ? ShopCurrency.Of(Cache.BuyInfo) : ShopCurrency.Zero;
        var isInAccount = Cache.OpenPiggyBankAnswer != null && Cache.LoginOfAnswer != Caches.Logins;
        var answer = Cache.OpenPiggyBankAnswer ?? await PiggyBank.OpenPiggyBank();
        Cache.OpenPiggyBankAnswer = null;
        Cache.ResetPiggyBankFullAnimationPlayed();
        using var _ = Caches.Account.Hold();

        // Who has paid, and has heard of his account since then, may have it from the server.
        if (isInAccount)
            Account.Fetch().Forget();
        else
            Cache.UpdateCache(answer.PiggyBank);

        var collected = isInAccount ? _rewards.Recognize(answer.Rewards) : _rewards.AddRewardsToCaches(Caches, answer.Rewards, price);
        var chest = new MetagameChest(Caches.Account, ChestType.PiggyBank, 0, new DataChest { Type = ChestTypeOfBank });
        return new MetagameChestContent(chest, answer.Rewards, collected.News, ReRollContent.Of(Caches.Account, chest.Data, chest.Data, Caches.Clock.Now()), Caches);
    });

    /// <summary>Asks what the player will get, before he pays real money for it.</summary>
    /// <inheritdoc cref="OpenPiggyBank"/>
    public async Task CanOpenPiggyBank()
    {
        Cache.OpenPiggyBankAnswer = await PiggyBank.CanOpenPiggyBank();
        Cache.LoginOfAnswer = Caches.Logins;
    }

    /// <summary>The player has not paid after all.</summary>
    public void ForgetPrizes() => Cache.OpenPiggyBankAnswer = null;

    private sealed record Bank;
}
