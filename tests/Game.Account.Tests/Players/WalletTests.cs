using Game.Account.Configuration;
using Game.Account.Players;
using Protos;

namespace Game.Account.Tests.Players;

public sealed class WalletTests
{
    private readonly PlayerAccount _account = new(new MetagameConfigCollection(new ConfigGameInfo(), now: 0));

    private Wallet Wallet => _account.Wallet;

    [Fact]
    public void Balances_stop_at_the_largest_number_and_may_become_debts()
    {
        Wallet.EarnGold(int.MaxValue - 5);
        Wallet.EarnGems(int.MaxValue - 5);
        Wallet.EarnGold(10);
        Wallet.EarnGems(10);
        Assert.Equal((int.MaxValue, int.MaxValue), (Wallet.Gold, Wallet.Gems));

        Wallet.SpendGold(int.MaxValue);
        Wallet.SpendGold(7);
        Wallet.SpendGems(int.MaxValue);
        Wallet.SafeSpendGems(7);
        Assert.Equal((-7, 0, true), (Wallet.Gold, Wallet.Gems, Wallet.IsInDebt));
    }

    [Fact]
    public void Gold_that_goes_is_told_whichever_way_it_goes()
    {
        var spent = 0;
        _account.Happened += what => spent += Assert.IsType<GoldSpent>(what).Amount;

        Wallet.EarnGold(100);
        Wallet.SpendGold(30);
        Wallet.EarnGold(-50);

        Assert.Equal((20, 80), (Wallet.Gold, spent));
    }
}
