using Game.Account.Routes;
using Protos;

namespace Game.Account.Players;

/// <summary>What concerns an account as a whole.</summary>
[Routes("metagame.accountHandler")]
public interface IAccounts
{
    /// <summary>Deletes the account with everything that belongs to it, for good.</summary>
    Task<DefaultAnswer> ErasePlayerAccount();

    /// <summary>Says how parts of the account are.</summary>
    [Panics, Refreshes] Task<AccountSections> GetSections(AccountSectionsArgs args);
}
