using Backend.Hosting;
using Backend.Teams;
using Game.Account.Events;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Routes;
using Protos;

namespace Backend.Matches;

/// <summary>Starts searches for players without a team, and brings players back to the match that they lost the connection to.</summary>
internal sealed class MatchmakingHandler(Visit visit) : IMatchmaking, IArrival
{
    public async Task<DefaultAnswer> FindMatch(FindMatchArgs args)
    {
        var mode = FindMode(args.GameMode);
        var party = new Party(visit.Player.Id, [visit.Player.Id], mode, (int)visit.Account.Player.Data.Trophies, IMatchmaking.Found) { Level = Party.LevelOf(visit.Account), Origin = visit.Transaction.Origin, IsPayingEnergy = args.IsPayingEnergy && EventEnergyRules.HasEnough(visit.Account, visit.Now) };
        new TeamHandler(visit).EndQuestions();
        visit.Afterwards(() => visit.Shared<Matchmaking>().Search(party));
        return new DefaultAnswer();
    }

    /// <remarks>Runs after the login, because the match's address may depend on
    /// the host name under which the player has reached this server.</remarks>
    public void Complete(AuthenticatePlayerAnswer answer) => visit.Afterwards(() => answer.DataMatchInfo = visit.Shared<Matchmaking>().FindMatchToReturnTo(visit.Player.Id));

    private DataGameMode FindMode(string key) =>
        visit.Options.AreModesOpen
            ? visit.Account.Config.GameModeConfig.GetGameMode(key, MetagameGameModeConfig.SlotsAny) ?? throw new RequestException(QuenzaCodes.NotFound, "no such game mode")
            : GameModeRules.Find(visit.Account, key, visit.Now);
}
