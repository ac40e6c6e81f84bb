using Game.Account.Routes;
using Protos;

namespace Game.Account.Connection;

/// <summary>Finds the account of a publisher's user.</summary>
[Routes("metagame.playerHandler")]
public interface IPublisherLogin
{
    /// <summary>Returns the account's token, which is empty if there is no account
    /// yet, and a token that proves the user's identity at later logins.</summary>
    [OffQueue, ChangesNothing] Task<ChinaLoginAnswer> ChinaLogin(ChinaLoginArgs args);
}
