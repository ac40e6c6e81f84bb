/*
 * Hosts a tutorial match and checks that its last rival survives blows from others but falls to
 * the beginner's, which ends the match.
 */
using Game.Match.Flow;
using Game.Match.Health;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Tests.Flow;

public sealed class LessonTests
{
    [Fact]
    public void The_last_rival_of_a_beginner_falls_to_nobody_else()
    {
        var (match, ann) = OpenMatch.Hosted("ann", "tutorial_bot_1", type: MatchType.TutorialMatch);
        using var _ = match;
        var players = match.Referee.PlayersCollection;
        match.Kill([.. players.BotsInGame.Skip(1)]);

        // Neither the fire nor a guard can kill the last rival.
        var last = players.BotsInGame.Single();
        // Without a killer, Kill deals red zone damage, otherwise bow damage. Each blow takes
        // 1,000,000, so ordinary health would not explain the survival.
        match.Kill([last]);
        match.Kill([last], players.GuardsInGame[0]);
        Assert.Equal((MatchState.Running, false), (match.Referee.State, last.GetComponent<HealthController>()!.IsDead()));

        match.Kill([last], ann.Own!.SceneObject);
        Assert.Equal(MatchState.Finish, match.Referee.State);
    }
}
