using Backend.Hosting;
using Game.Account.Bans;
using Protos;

namespace Backend.Bans;

/// <summary>Shows players the notices of an operator until they have read them.</summary>
internal sealed class BanHandler(Visit visit) : IBans, IArrival
{
    public void Refresh() => ModerationRules.Show(visit.Account, visit.Now);

    public async Task<DefaultAnswer> ReadNotice(DefaultArgs kind)
    {
        // The operator may have sent another notice meanwhile, which the player has not seen.
        var record = visit.Account.Get<ModerationRecord>();
        if (record.Data.Notice == kind.Parameter)
        {
            record.Data.Notice = "";
            record.Touch();
        }

        ModerationRules.Show(visit.Account, visit.Now);
        return new DefaultAnswer();
    }
}
