/*
 * Opens the summary of a finished match from invented results, picked by the whole name regardless
 * of case. The two event cases log in and let ResultSamples finish a match; the team case writes
 * out the result itself and then puts a matching team into the account.
 */
using Game.Match.Flow;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Protos;
using MatchType = Game.Match.Flow.MatchType;

namespace Thicket.Views;

/// <summary>
/// Shows the results of a match that did not count for the special event, "Result.lost", of a match after its last prize, "Result.won", or of a
/// match in a team, "Result.team".
/// </summary>
[View]
internal sealed class ResultSheet : IView
{
    public static bool Show(string name)
    {
        switch (name.ToUpperInvariant())
        {
            case "RESULT.LOST":
                SampleScreens.LogIn();
                SampleScreens.Open<EventSummaryScreenViewController>(ResultSamples.Finish(isEventMatch: false));
                return true;
            case "RESULT.WON":
                SampleScreens.LogIn();
                SampleScreens.Open<EventSummaryScreenViewController>(ResultSamples.Finish(isEventMatch: true, score: 120));
                return true;
            case "RESULT.TEAM":
                // Three players fit the two mates below plus the player. The trophy gain of 4 is
                // repeated in the summary model, so change both together.
                var match = new MatchEndedStruct { RankPosition = 14, Kills = 2, TrophiesDelta = 4, Gold = 60, Chest = "chest_2", TeamSize = 3, ChestUnitsGained = 4, ChestUnitsGainNeeded = 7 };
                SampleScreens.Open<SummaryScreenViewController>(new SummaryScreenModel("match", MatchType.MultiplayerTeam, match, "lion") { TrophiesDelta = 4, CharTrophies = 40, League = 3, HadEmptyChestSlot = true, IsGoldOfDayWon = true, Mates = ["Bo", "一只小企鹅"] });
                var account = Runtime.Current.Get<MetagameCacheCollection>().Account;
                // The player's entry carries the account's own id, which tells it from the mates.
                // Their names repeat those in Mates above, so that the summary and the team agree.
                account.Get<Team>().Replace(new Team { Id = "k7m2q", GameMode = "trio", Members = { new TeamMember { Id = account.Player.Data.Id }, new TeamMember { Id = "bo", Name = "Bo" }, new TeamMember { Id = "cy", Name = "一只小企鹅" } } });
                return true;
            default:
                return false;
        }
    }
}
