using Game.Account.Routes;
using Protos;

namespace Game.Account.Shop;

/// <summary>The store of servers without a real one. It takes no money.</summary>
[Routes("metagame.playStoreHandler")]
public interface IPlayStore
{
    /// <summary>Stores an order. The answer's code is the receipt. The store reports it to the server after a delay.</summary>
    Task<DefaultAnswer> Order(PlayOrder order);

    /// <summary>Makes the store report a receipt to the server now.</summary>
    Task<DefaultAnswer> Settle(DefaultArgs receipt);
}
