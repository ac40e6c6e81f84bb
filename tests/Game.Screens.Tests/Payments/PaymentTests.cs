using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Screens.Help;
using Game.Screens.Payments;

namespace Game.Screens.Tests.Payments;

public sealed partial class PaymentTests : ScreenTest
{
    [Dependency] private static partial PocketMoney Purse { get; }

    private readonly List<(int Price, string Receipt)> _sold = [];
    private readonly List<string> _told = [];
    private readonly Task<string> _paying;
    private TaskCompletionSource? _order;

    public PaymentTests()
    {
        Open<HowDoesItWorkPopupViewController>();
        var store = new StandInPayments(order => Sell(order.Price), receipt =>
        {
            _told.Add(receipt);
            return Task.CompletedTask;
        });
        _paying = new PaymentDialog(store).Pay(new CorvixProductInfo("1", "thicket.gems_small", "", "", 600, 1, ""));
        Wait(1);
        See("80 gems");
    }

    [Theory]
    [InlineData("Paw Pay", 600, 1)]
    [InlineData("Snail Bank", 600, 0)]
    [InlineData("Chewed card", 601, 1)]
    public async Task The_player_chooses_how_a_payment_goes(string method, int price, int told)
    {
        Tap(method);
        Tap("Pay");
        Assert.Equal((price, await _paying), Assert.Single(_sold));
        Assert.Equal(told, _told.Count);
        Wait(4);
        Assert.Single(_told);
    }

    [Fact]
    public async Task Who_leaves_does_not_pay()
    {
        GoBack();
        await Assert.ThrowsAsync<PaymentException>(() => _paying);
        Assert.Empty(_sold);
    }

    [Theory]
    [InlineData("Paw Pay", 600)]
    [InlineData("Snail Bank", 600)]
    [InlineData("Chewed card", 0)]
    public void Money_is_gone_once_the_store_has_the_order(string method, int spent)
    {
        _order = new TaskCompletionSource();
        Tap(method);
        Tap("Pay");
        Wait(1);
        Assert.Equal((0, 6000 - spent), (PlayerPreferences.SpentPocketMoney, Purse.Left));
        _order.SetResult();
        Wait(0.1);
        Assert.Equal((spent, 6000 - spent), (PlayerPreferences.SpentPocketMoney, Purse.Left));
    }

    [Fact]
    public async Task Who_is_refused_keeps_his_money()
    {
        _order = new TaskCompletionSource();
        Tap("Pay");
        _order.SetException(new PaymentException("Nobody sells that."));
        await Assert.ThrowsAsync<PaymentException>(() => _paying);
        Assert.Equal((0, 6000), (PlayerPreferences.SpentPocketMoney, Purse.Left));
    }

    [Fact]
    public void Play_money_comes_to_an_end_and_grows_again()
    {
        PlayerPreferences.SpentPocketMoney = 5900;
        Wait(0.1);
        Assert.False(CanTap("Pay"));
        See("You need 5元 more. Days to save up: 1");

        PlayerPreferences.FirstDayOfPocketMoney--;
        Wait(0.1);
        Tap("Pay");
        Assert.Equal((600, 6500), (Assert.Single(_sold).Price, PlayerPreferences.SpentPocketMoney));
    }

    private async Task<string> Sell(int price)
    {
        if (_order != null)
            await _order.Task;

        _sold.Add((price, "receipt"));
        return "receipt";
    }
}
