/*
 * Keeps reports in a table with one row for each, naming claimant and defendant. CreateReport
 * inserts a row only if all its checks pass, and CountToday reads the same table to limit how many
 * a claimant adds.
 */
using Backend.Hosting;
using Backend.Players;
using Game.Account;
using Game.Account.Reports;
using Protos;

namespace Backend.Reports;

/// <summary>Stores players' reports about other players, for moderators.</summary>
/// <remarks>Reports that cannot be stored are answered with success too: an error would make the client reload the account.</remarks>
internal sealed class ReportHandler(Visit visit) : IReports, IErasure
{
    private const int Day = 24 * 60 * 60;
    private const int MostPerDay = 30;
    private const int LongestText = 500;

    public async Task<DefaultAnswer> CreateReport(CreateReportArgs args)
    {
        // The count comes last, so the table is queried only for otherwise valid reports. With 29
        // stored the next is accepted, with 30 it is dropped.
        if (args.DefendantId != visit.Player.Id && visit.Find(args.DefendantId) != null && visit.Account.Config.ReportConfig.IsReason(args.Reason) && CountToday() < MostPerDay)
        {
            visit.Database.Change(
                "INSERT INTO reports (sent_at, claimant, defendant, reason, message, quote, source) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7)",
                visit.Now, visit.Player.Id, args.DefendantId, args.Reason, args.ClaimantMessage.Shorten(LongestText), args.DefendantMessage.Shorten(LongestText), args.Source.Shorten(LongestText));
        }

        return new DefaultAnswer();
    }

    /// <summary>
    /// Reports by others about the player go too.
    /// </summary>
    public void Erase() => visit.Database.Change("DELETE FROM reports WHERE claimant = ?1 OR defendant = ?1", visit.Player.Id);

    /// <summary>
    /// The window slides: a report sent exactly 86400 seconds ago no longer counts.
    /// </summary>
    private long CountToday() => (long)visit.Database.Find("SELECT COUNT(*) FROM reports WHERE claimant = ?1 AND sent_at > ?2", visit.Player.Id, visit.Now - Day)!;
}
