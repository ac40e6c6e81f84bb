namespace Game.Metagame.Shop;

/// <summary>Payments in real money. The store itself tells the metagame server whether a payment succeeded.</summary>
public interface IPayments
{
    /// <summary>True while the player chooses how to pay. With a store that does not tell when the choice is made, true until <see cref="Pay"/> ends.</summary>
    bool IsAsking { get; }

    /// <summary>Lets the player pay.</summary>
    /// <returns>The id of the transaction.</returns>
    /// <exception cref="PaymentException">The player cancelled, or the payment failed.</exception>
    Task<string> Pay(CorvixProductInfo product);
}

/// <summary>The order that is sent to the store.</summary>
/// <param name="OrderNo">A unique id.</param>
/// <param name="Price">The price in hundredths of the currency.</param>
/// <param name="ExtendInfo">Data for the metagame server, as JSON.</param>
public sealed record CorvixProductInfo(string OrderNo, string ProductId, string ProductName, string ProductDesc, int Price, int Count, string ExtendInfo);

/// <summary>A payment was cancelled or has failed.</summary>
public sealed class PaymentException(string message) : Exception(message)
{
    /// <summary>True if the player cancelled the payment. No error message is needed then.</summary>
    public bool IsGivenUp { get; init; }
}

/// <summary>Used on platforms without a store. All payments fail.</summary>
[Service<IPayments>(IsDefault = true)]
internal sealed class NoPayments : IPayments
{
    public bool IsAsking => false;

    public Task<string> Pay(CorvixProductInfo product) => Task.FromException<string>(new PaymentException("There is no store here."));
}
