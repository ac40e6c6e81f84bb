using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>The ways in which a simulated payment can go.</summary>
public enum PaymentCourse
{
    /// <summary>The server is told of the payment before the player's client.</summary>
    Paid,

    /// <summary>The server is told of the payment some seconds later.</summary>
    PaidLate,

    /// <summary>The server is told of the payment twice.</summary>
    PaidTwice,

    Cancelled,

    /// <summary>The store tells the server another price than the client has ordered.</summary>
    Disputed,
}

/// <summary>Simulates payments without real money.</summary>
/// <param name="sell">Stores an order and returns the id of its transaction.</param>
/// <param name="tellServer">Tells the metagame server that a transaction was paid.</param>
public sealed partial class StandInPayments(Func<CorvixProductInfo, Task<string>> sell, Func<string, Task> tellServer) : IPayments
{
    private const double SecondsLate = 3;

    /// <summary>Uses the simulated store of the metagame server.</summary>
    public StandInPayments()
        : this(Order, Settle)
    {
    }

    [Dependency] private static partial IPlayStore Store { get; }

    /// <summary>The result of all payments that begin from now on.</summary>
    public PaymentCourse Course { get; set; }

    /// <summary>False: <see cref="Course"/> is chosen before.</summary>
    public bool IsAsking => false;

    public Task<string> Pay(CorvixProductInfo product) => Pay(product, static () => { });

    /// <inheritdoc cref="Pay(CorvixProductInfo)"/>
    /// <param name="charge">Deducts the price. Called after the store has accepted the order, and before any rewards can arrive.</param>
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
            // Ignored: the player has paid, and the store itself tells the server later.
        }
    }

    private async Task TellLater(string transactionId)
    {
        await GameTask.Delay(SecondsLate, Clock.Unscaled);
        await tellServer(transactionId);
    }
}
