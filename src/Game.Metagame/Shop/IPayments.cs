namespace Game.Metagame.Shop;

/// <summary>Takes real money from the player. Whether it has, the metagame server hears from the store itself.</summary>
public interface IPayments
{
    /// <summary>Lets the player pay.</summary>
    /// <returns>The id of the transaction.</returns>
    /// <exception cref="PaymentException">He did not, or could not.</exception>
    Task<string> Pay(CorvixProductInfo product);
}

/// <summary>What the store is told of a payment.</summary>
/// <param name="OrderNo">Different for each.</param>
/// <param name="Price">In hundredths.</param>
/// <param name="ExtendInfo">What the metagame server wants to know, as JSON.</param>
public sealed record CorvixProductInfo(string OrderNo, string ProductId, string ProductName, string ProductDesc, int Price, int Count, string ExtendInfo);

/// <summary>A payment has come to nothing.</summary>
public sealed class PaymentException(string message) : Exception(message)
{
    /// <summary>The player has changed his mind, which is no failure that he has to be told of.</summary>
    public bool IsGivenUp { get; init; }
}

/// <summary>Holds where there is no store.</summary>
[Service<IPayments>(IsDefault = true)]
internal sealed class NoPayments : IPayments
{
    public Task<string> Pay(CorvixProductInfo product) => Task.FromException<string>(new PaymentException("There is no store here."));
}
