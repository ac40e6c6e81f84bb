using Game.Account.Routes;
using Protos;

namespace Game.Account.Players;

/// <summary>Reads and deletes whole accounts.</summary>
[Routes("metagame.accountHandler")]
public interface IAccounts
{
    /// <summary>Deletes the player's account and all data about the player for good.</summary>
    Task<DefaultAnswer> ErasePlayerAccount();

    /// <summary>Returns sections of the account.</summary>
    [Panics, Refreshes] Task<AccountSections> GetSections(AccountSectionsArgs args);
}
