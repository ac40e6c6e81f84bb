using Game.Account.Configuration;
using Game.Account.Players;
using Protos;

namespace Game.Account.Tests.Players;

public sealed class WalletTests
{
    private readonly Wallet _wallet = new PlayerAccount(new MetagameConfigCollection(new ConfigGameInfo(), now: 0)).Wallet;

    [Fact]
    public void Balances_stop_at_the_largest_number_and_may_become_debts()
    {
        _wallet.EarnGold(int.MaxValue - 5);
        _wallet.EarnGems(int.MaxValue - 5);
        _wallet.EarnGold(10);
        _wallet.EarnGems(10);
        Assert.Equal((int.MaxValue, int.MaxValue), (_wallet.Gold, _wallet.Gems));

        _wallet.SpendGold(int.MaxValue);
        _wallet.SpendGold(7);
        _wallet.SpendGems(int.MaxValue);
        _wallet.SafeSpendGems(7);
        Assert.Equal((-7, 0, true), (_wallet.Gold, _wallet.Gems, _wallet.IsInDebt));
    }

    [Fact]
    public void Gold_that_goes_is_told_whichever_way_it_goes()
    {
        var spent = 0;
        _wallet.GoldSpent += amount => spent += amount;

        _wallet.EarnGold(100);
        _wallet.SpendGold(30);
        _wallet.EarnGold(-50);

        Assert.Equal((20, 80), (_wallet.Gold, spent));
    }
}
