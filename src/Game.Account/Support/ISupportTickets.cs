using Game.Account.Routes;
using Protos;

namespace Game.Account.Support;

/// <summary>Takes letters to those who help players.</summary>
[Routes("metagame.supportTicketHandler")]
public interface ISupportTickets
{
    /// <exception cref="RequestException">It is empty or endless, or the player has written too often today.</exception>
    [OffQueue] Task<DefaultAnswer> CreateTicket(SupportTicket ticket);
}
