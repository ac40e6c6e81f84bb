using Game.Account.Routes;
using Protos;

namespace Game.Account.Inbox;

/// <summary>Lists unclaimed letters. Players claim them with <see cref="Players.IPlayers.ClaimReward"/>.</summary>
[Routes("metagame.mailboxHandler")]
public interface IMails
{
    /// <summary>All unclaimed letters. Sent at each login, and when a letter has been added.</summary>
    static readonly Push<GetClaimsAnswer> Known = new("metagame.mailboxHandler.known");
}
