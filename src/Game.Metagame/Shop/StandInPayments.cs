using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>How payments go where there is no real store.</summary>
public enum PaymentCourse
{
    /// <summary>The server hears of the payment before the player does.</summary>
    Paid,

    /// <summary>The server hears of it a while later.</summary>
    PaidLate,

    /// <summary>The server hears of it more than once.</summary>
    PaidTwice,

    Cancelled,

    /// <summary>The store tells the server something else than the player's program has ordered.</summary>
    Disputed,
}

/// <summary>Takes no money, and says that it did.</summary>
/// <param name="sell">Writes an order down, and gives the id of its transaction.</param>
/// <param name="tellServer">Tells the metagame server of a transaction.</param>
public sealed partial class StandInPayments(Func<CorvixProductInfo, Task<string>> sell, Func<string, Task> tellServer) : IPayments
{
    private const double Late = 3;

    /// <summary>The metagame server keeps the store itself.</summary>
    public StandInPayments()
        : this(Order, Settle)
    {
    }

    [Dependency] private static partial IPlayStore Store { get; }

    /// <summary>Holds for the payments that begin from now on.</summary>
    public PaymentCourse Course { get; set; }

    public Task<string> Pay(CorvixProductInfo product) => Pay(product, static () => { });

    /// <inheritdoc cref="Pay(CorvixProductInfo)"/>
    /// <param name="charge">Takes the price. It runs once the store has the order, which it might refuse, and before that can bring anything.</param>
    public async Task<string> Pay(CorvixProductInfo product, Action charge)
    {
        var course = Course;
        if (course == PaymentCourse.Cancelled)
            throw new PaymentException("Payment failed or canceled") { IsGivenUp = true };

        var transactionId = await sell(course == PaymentCourse.Disputed ? product with { Price = product.Price + 1 } : product);
        charge();
        if (course == PaymentCourse.PaidLate)
        {
            TellLater(transactionId).Forget();
            return transactionId;
        }

        await tellServer(transactionId);
        if (course == PaymentCourse.PaidTwice)
            TellLater(transactionId).Forget();

        return transactionId;
    }

    private static async Task<string> Order(CorvixProductInfo product)
    {
        try
        {
            return (await Store.Order(new PlayOrder { Sku = product.ProductId, Price = product.Price, ExtendInfo = product.ExtendInfo })).Code;
        }
        catch (RequestException refusal)
        {
            throw new PaymentException(refusal.Message);
        }
    }

    private static async Task Settle(string receipt)
    {
        try
        {
            await Store.Settle(new DefaultArgs { Parameter = receipt });
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The player has paid, and the store tells the server so by itself.
        }
    }

    private async Task TellLater(string transactionId)
    {
        await GameTask.Delay(Late, Clock.Unscaled);
        await tellServer(transactionId);
    }
}
