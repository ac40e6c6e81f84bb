/*
 * Checks the size of a support request and how many the player has sent lately, then stores it as
 * a row with its fields as JSON, which is deleted when the player is erased.
 */
using System.Text.Json;
using Backend.Hosting;
using Backend.Players;
using Game.Account.Routes;
using Game.Account.Support;
using Protos;

namespace Backend.Support;

/// <summary>Stores players' support requests for the operator.</summary>
internal sealed class SupportTicketHandler(Visit visit) : ISupportTickets, IErasure
{
    private const int Day = 24 * 60 * 60;
    private const int MostPerDay = 10;
    private const int MostFields = 20;
    private const int LongestField = 1000;

    public async Task<DefaultAnswer> CreateTicket(SupportTicket ticket)
    {
        if (ticket.Fields.Count is 0 or > MostFields || ticket.Fields.Values.Any(static text => text.Length > LongestField))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "Nobody could read that.");

        if (CountToday() >= MostPerDay)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "Enough for today.");

        visit.Database.Change(
            "INSERT INTO support_tickets (sent_at, player, form, fields) VALUES (?1, ?2, ?3, ?4)",
            visit.Now, visit.Player.Id, ticket.Form, JsonSerializer.Serialize(ticket.Fields));
        return new DefaultAnswer();
    }

    public void Erase() => visit.Database.Change("DELETE FROM support_tickets WHERE player = ?1", visit.Player.Id);

    /// <summary>
    /// The window slides instead of starting at midnight: after ten tickets, the next is accepted
    /// once the oldest is exactly 24 hours old. COUNT yields a row even without matches, so the
    /// result is not null.
    /// </summary>
    private long CountToday() => (long)visit.Database.Find("SELECT COUNT(*) FROM support_tickets WHERE player = ?1 AND sent_at > ?2", visit.Player.Id, visit.Now - Day)!;
}
