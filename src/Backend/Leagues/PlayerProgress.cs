/*
 * Books the result of a match on the player's account and keeps the daily gold limit. Enter tells
 * the client how much gold is left for the day, and Leave applies the limit again to what the
 * client reports. Leave then settles gold, trophies, rankings, energy and statistics in that
 * order. Begin fills in the statistics from the tutorial instead. Changes to record and statistics
 * data are followed by Touch on their section.
 */
using Backend.Hosting;
using Backend.Matches;
using Backend.Players;
using Game.Account.Events;
using Game.Account.Leagues;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Protos;

namespace Backend.Leagues;

/// <summary>Gives players the trophies and gold of their matches, with the rewards that these unlock.</summary>
internal sealed class PlayerProgress(Visit visit) : IArrival, IMatchPart
{
    private const int Day = 24 * 60 * 60;

    /// <summary>
    /// Fetched from the account at each use, so GoldLeft sees what EarnGold wrote before.
    /// </summary>
    private PlayerRecord Record => visit.Account.Get<PlayerRecord>().Data;

    /// <summary>The gold that matches can still bring today.</summary>
    private int GoldLeft => Math.Max(0, MatchGoldRules.GetMaxPerDay(visit.Account) - (Record.GoldDay == visit.Now / Day ? Record.GoldToday : 0));

    /// <summary>Takes over the victories and kills of the tutorial. Its matches do not count as played, since the first ones after it bring more stars.</summary>
    public void Begin(SyncPlayerArgs tutorial)
    {
        // An unknown character is ignored without an error, and the statistics stay as they were.
        if (!TutorialConstants.InitialCharacters.Contains(tutorial.SelectedCharId))
            return;

        // The client reports these numbers, so they are capped at what the tutorial allows.
        var (wins, kills) = (Math.Min(tutorial.Wins, TutorialConstants.Matches), Math.Min(tutorial.Kills, TutorialConstants.MostKills));
        var section = visit.Account.Get<PlayerStats>();
        // Replaces earlier statistics of this character and leaves MatchesPlayed at zero.
        section.Data.CharStats[tutorial.SelectedCharId] = new PlayerCharStats { MatchesWon = wins, Kills = kills };
        (section.Data.WinStreakCurrent, section.Data.WinStreakMax) = (wins, wins);
        section.Touch();
    }

    public void Refresh() => FeatureRules.ListAll(visit.Account);

    public void Complete(AuthenticatePlayerAnswer answer) => visit.Send(IPlayers.Experienced, visit.Account.Get<PlayerStats>().Data);

    public void Enter(GetPlayerProfileAnswer profile, DataGameMode mode)
    {
        (profile.GoldTimeFactor, profile.MaxGoldToWin) = (MatchGoldRules.GetTimeFactor(visit.Account), GoldLeft);
        profile.MatchesPlayed = visit.Account.Get<PlayerStats>().Data.CountMatches();
    }

    public void Leave(PlayerExitArgs result)
    {
        EarnGold(result);
        LeagueRules.FinishMatch(visit.Account, result.Char, result.ScoreDelta, visit.Now);
        // Comes after FinishMatch, because the rankings copy the trophies that the account holds
        // at this moment.
        new Rankings(visit.Database).Update(visit.Account);
        if (result.IsPayingEnergy)
            EventEnergyRules.Spend(visit.Account, visit.Now);

        Count(result);
    }

    private void EarnGold(PlayerExitArgs result)
    {
        // With a limit of 100 and 70 earned today, a report of 50 gives 30 and GoldToday becomes
        // 100; a negative report gives 0. If GoldDay is an earlier day, the 70 counts as 0. The
        // limit applies to this amount, while the wallet receives the total that GetTotal derives
        // from it.
        var gold = Math.Clamp(result.GoldReceived, 0, GoldLeft);
        (Record.GoldToday, Record.GoldDay) = ((Record.GoldDay == visit.Now / Day ? Record.GoldToday : 0) + gold, visit.Now / Day);
        (Record.LastMatch, Record.LastMatchGold) = (result.MatchID, MatchGoldRules.GetTotal(visit.Account, result.Char, gold, visit.Now));
        visit.Account.Get<PlayerRecord>().Touch();
        visit.Account.Wallet.EarnGold(Record.LastMatchGold);
    }

    private void Count(PlayerExitArgs result)
    {
        var section = visit.Account.Get<PlayerStats>();
        if (!section.Data.CharStats.TryGetValue(result.Char, out var stats))
            section.Data.CharStats.Add(result.Char, stats = new PlayerCharStats());

        var hasWon = result.IsWin;
        stats.MatchesPlayed++;
        stats.MatchesWon += hasWon ? 1u : 0;
        stats.Kills += (uint)result.Kills.Count;
        // The maximum is updated after the current streak. With a streak of 4 and a maximum of 4,
        // a win makes both 5; a defeat then resets the streak to 0 and leaves the maximum at 5.
        section.Data.WinStreakCurrent = hasWon ? section.Data.WinStreakCurrent + 1 : 0;
        section.Data.WinStreakMax = Math.Max(section.Data.WinStreakMax, section.Data.WinStreakCurrent);
        section.Touch();
    }
}
