using Backend.Hosting;
using Game.Account.Bans;
using Game.Account.Connection;
using Protos;

namespace Backend.Bans;

/// <summary>Shows players the notices of an operator until they have read them.</summary>
internal sealed class BanHandler(Visit visit) : IBans, IArrival
{
    public void Refresh() => ModerationRules.Show(visit.Account, visit.Now);

    public async Task<DefaultAnswer> ReadNotice(DefaultArgs kind)
    {
        var record = visit.Account.Get<ModerationRecord>();
        if (record.Data.Notices.Remove(kind.Parameter))
            record.Touch();

        // The player's program forgets what it has shown. Another notice may wait, or the player may be muted.
        ModerationRules.Show(visit.Account, visit.Now);
        if (visit.Account.Player.Data.Ban != null)
            visit.Send(ILogin.Outdated, new DefaultAnswer());

        return new DefaultAnswer();
    }
}
