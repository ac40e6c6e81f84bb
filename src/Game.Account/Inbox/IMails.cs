using Game.Account.Routes;
using Protos;

namespace Game.Account.Inbox;

/// <summary>Tells players what waits in their mail. They fetch it with <see cref="Players.IPlayers.ClaimReward"/>.</summary>
[Routes("metagame.mailboxHandler")]
public interface IMails
{
    /// <summary>All that waits: at each login, and when something has come.</summary>
    static readonly Push<GetClaimsAnswer> Known = new("metagame.mailboxHandler.known");
}
