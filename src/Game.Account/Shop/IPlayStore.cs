using Game.Account.Routes;
using Protos;

namespace Game.Account.Shop;

/// <summary>The store of servers that have no other. It takes play money.</summary>
[Routes("metagame.playStoreHandler")]
public interface IPlayStore
{
    /// <summary>Writes an order down. The answer's code is its receipt, of which the server hears a while later.</summary>
    Task<DefaultAnswer> Order(PlayOrder order);

    /// <summary>Tells the server of a receipt now.</summary>
    Task<DefaultAnswer> Settle(DefaultArgs receipt);
}
