using Game.Account.Routes;
using Protos;

namespace Game.Account.Support;

/// <summary>Sends requests to player support.</summary>
[Routes("metagame.supportTicketHandler")]
public interface ISupportTickets
{
    /// <exception cref="RequestException">The text is empty or too long, or the player has sent too many requests today.</exception>
    [OffQueue] Task<DefaultAnswer> CreateTicket(SupportTicket ticket);
}
