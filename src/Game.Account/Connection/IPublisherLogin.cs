using Game.Account.Routes;
using Protos;

namespace Game.Account.Connection;

/// <summary>Finds the account of somebody whom a publisher knows.</summary>
[Routes("metagame.playerHandler")]
public interface IPublisherLogin
{
    /// <summary>Brings what opens his account, or nothing if he has yet to get one, and what makes him known at each login.</summary>
    [OffQueue, ChangesNothing] Task<ChinaLoginAnswer> ChinaLogin(ChinaLoginArgs args);
}
