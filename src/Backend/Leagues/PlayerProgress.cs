using Backend.Hosting;
using Backend.Matches;
using Game.Account.Leagues;
using Game.Account.TrophyRoad;
using Protos;

namespace Backend.Leagues;

/// <summary>Gives players the trophies and the gold of their matches, and what these open.</summary>
internal sealed class PlayerProgress(Visit visit) : IArrival, IMatchPart
{
    public void Refresh() => FeatureRules.ListAll(visit.Account);

    public void Leave(PlayerExitArgs result)
    {
        LeagueRules.FinishMatch(visit.Account, result.Char, result.ScoreDelta);
        visit.Account.Wallet.EarnGold(Math.Max(0, result.GoldReceived));
    }
}
