using Game.Account.Routes;
using Protos;

namespace Game.Account.Reports;

/// <summary>Reports other players to the moderators.</summary>
[Routes("metagame.playerSupportReportHandler")]
public interface IReports
{
    [ChangesNothing] Task<DefaultAnswer> CreateReport(CreateReportArgs args);
}
