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

/// <summary>Opens the player's piggy bank.</summary>
public sealed partial class MetagamePiggyBankClient
{
    private const string ChestTypeOfBank = "piggy_bank";

    private readonly MetagameRewardClient _rewards = new();

    [Dependency] private partial IPiggyBank PiggyBank { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial AccountRefresh Account { get; }

    private MetagamePiggyBankCache Cache => Caches.PiggyBankCache;

    /// <summary>Opens the bank for gems, or without a price if the player has already paid real money.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<MetagameChestContent> OpenPiggyBank() => InFlight.Once(new Bank(), async () =>
    {
        var price = Cache.OpenPiggyBankAnswer == null ? ShopCurrency.Of(Cache.BuyInfo) : ShopCurrency.Zero;
        var isInAccount = Cache.OpenPiggyBankAnswer != null && Cache.LoginOfAnswer != Caches.Logins;
        var answer = Cache.OpenPiggyBankAnswer ?? await PiggyBank.OpenPiggyBank();
        Cache.OpenPiggyBankAnswer = null;
        Cache.ResetPiggyBankFullAnimationPlayed();
        using var _ = Caches.Account.Hold();

        // After a new login, the account may already contain the rewards of a payment. Only the server knows.
        if (isInAccount)
            Account.Fetch().Forget();
        else
            Cache.UpdateCache(answer.PiggyBank);

        var collected = isInAccount ? _rewards.Recognize(answer.Rewards) : _rewards.AddRewardsToCaches(Caches, answer.Rewards, price);
        var chest = new MetagameChest(Caches.Account, ChestType.PiggyBank, 0, new DataChest { Type = ChestTypeOfBank });
        return new MetagameChestContent(chest, answer.Rewards, collected.News, ReRollContent.Of(Caches.Account, chest.Data, chest.Data, Caches.Clock.Now()), Caches);
    });

    /// <summary>Requests the contents of the bank before the player pays real money for it.</summary>
    /// <inheritdoc cref="OpenPiggyBank"/>
    public async Task CanOpenPiggyBank()
    {
        Cache.OpenPiggyBankAnswer = await PiggyBank.CanOpenPiggyBank();
        Cache.LoginOfAnswer = Caches.Logins;
    }

    /// <summary>Forgets the requested contents after a failed payment.</summary>
    public void ForgetPrizes() => Cache.OpenPiggyBankAnswer = null;

    private sealed record Bank;
}
