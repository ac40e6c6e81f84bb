using Game.Metagame.Shop;

namespace Game.Screens.Payments;

/// <summary>Lets the player choose how he pays where no money is taken.</summary>
[Service<IPayments>]
public sealed partial class PaymentDialog(StandInPayments payments) : IPayments
{
    public PaymentDialog() : this(new StandInPayments())
    {
    }

    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial PocketMoney Purse { get; }

    public async Task<string> Pay(CorvixProductInfo product)
    {
        payments.Course = await Screens.Open<PaymentPopupViewController>(product) is { } dialog ? dialog.Course : PaymentCourse.Cancelled;

        // A payment that is disputed in the end takes nothing.
        using var price = Purse.Hold(payments.Course is PaymentCourse.Paid or PaymentCourse.PaidLate ? product.Price : 0);
        return await payments.Pay(product, price.Spend);
    }
}
