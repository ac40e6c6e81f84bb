using Game.Metagame.Shop;

namespace Game.Screens.Payments;

/// <summary>Lets the player choose how to pay with play money, where the game takes no real money.</summary>
[Service<IPayments>]
public sealed partial class PaymentDialog(StandInPayments payments) : IPayments
{
    public PaymentDialog() : this(new StandInPayments())
    {
    }

    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial PocketMoney Purse { get; }

    public bool IsAsking { get; private set; }

    public async Task<string> Pay(CorvixProductInfo product)
    {
        IsAsking = true;
        try
        {
            payments.Course = await Screens.Open<PaymentPopupViewController>(product) is { } dialog ? dialog.Course : PaymentCourse.Cancelled;
        }
        finally
        {
            IsAsking = false;
        }

        // A payment that is disputed in the end costs nothing.
        using var price = Purse.Hold(payments.Course is PaymentCourse.Paid or PaymentCourse.PaidLate ? product.Price : 0);
        return await payments.Pay(product, price.Spend);
    }
}
