/*
 * Compares the counters of the match view on ann's machine with the numbers that the server's
 * referee holds, once after the start and once after three bots have died. The counters are texts
 * named "amount", and the test only asks that one of them shows the expected value.
 */
using System.Globalization;
using Engine.Ui;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Hud;

public sealed class MatchViewTests
{
    /// <summary>Who is far away is no object on a player's machine, and counts all the same.</summary>
    [Fact]
    public void It_counts_everybody_who_is_left_and_the_time_since_the_match_began()
    {
        ContentTypes.Include(typeof(MatchView).Assembly);
        using var match = OpenMatch.Dedicated(lobbySeconds: 10);
        var ann = match.Join("ann");
        var counters = ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("MatchView")!.Instantiate())
            .GetComponentsInChildren<Text>().Where(static text => text.Name == "amount").ToArray();
        match.Wait(12);
        var players = match.Referee.PlayersCollection;
        Assert.Contains(counters, text => text.Value == (players.AllInGamePlayers.Count + players.GuardsInGame.Count).ToString(CultureInfo.InvariantCulture));
        // Twenty ticks make a second, and the division drops the rest: 59 ticks give 2.
        var seconds = match.ServerSide.Run(static () => GameCore.MatchReferee!.TicksSinceMatchStarted / 20);
        // The client's clock may be one second ahead, so for 2 both "0:02" and "0:03" pass.
        Assert.Contains(counters, text => text.Value == $"0:{seconds:00}" || text.Value == $"0:{seconds + 1:00}");

        match.Kill([.. players.BotsInGame.Take(3)]);
        match.Wait(0.5);
        Assert.Contains(counters, text => text.Value == (players.AllInGamePlayers.Count + players.GuardsInGame.Count).ToString(CultureInfo.InvariantCulture));
        Assert.Empty(match.Errors);
    }
}
