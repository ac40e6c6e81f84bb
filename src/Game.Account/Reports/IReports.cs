using Game.Account.Routes;
using Protos;

namespace Game.Account.Reports;

/// <summary>Takes complaints about players.</summary>
[Routes("metagame.playerSupportReportHandler")]
public interface IReports
{
    [ChangesNothing] Task<DefaultAnswer> CreateReport(CreateReportArgs args);
}
