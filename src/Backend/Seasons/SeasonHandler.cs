using Backend.Hosting;
using Backend.Leagues;
using Game.Account.Seasons;
using Protos;

namespace Backend.Seasons;

/// <summary>Moves players to the next season when theirs has ended.</summary>
internal sealed class SeasonHandler(Visit visit) : ISeasons, IArrival
{
    public void Refresh()
    {
        // A season lies in the future if the server's clock was wrong for a while. The player would wait for its end for years.
        if (visit.Account.Season.Data.CurrentSeasonId is var season && (season == 0 || season > visit.Account.Config.SeasonConfig.GetSeasonAt(visit.Now)))
            SeasonRules.Join(visit.Account, visit.Now);
        else
            End();
    }

    public async Task<DefaultAnswer> UpdateSeasonSeen(DefaultArgs args)
    {
        SeasonRules.See(visit.Account);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> ProcessSeasonResetAsync(DefaultArgs args)
    {
        if (End() is { } reset)
            visit.Send(ISeasons.Reset, reset);

        return new DefaultAnswer();
    }

    private SeasonReset? End()
    {
        if (!SeasonRules.IsOver(visit.Account, visit.Now))
            return null;

        var reset = SeasonRules.End(visit.Account, visit.Now);
        foreach (var part in Parts<ISeasonPart>.Make(visit))
            part.Begin(reset);

        new Rankings(visit.Database).Update(visit.Account);
        return reset;
    }
}
