using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Tests.Flow;

public sealed class LessonTests
{
    /// <summary>The first league alone has two kinds of animals.</summary>
    [Fact]
    public void A_beginner_meets_all_kinds_that_his_lesson_names()
    {
        var (match, ann) = OpenMatch.Hosted("ann", "tutorial_bot_2", type: MatchType.TutorialMatch, animals: ["frog", "lion", "cat", "owl", "panda", "rabbit", "shark", "turtle"]);
        using var _ = match;
        var named = ann.Side.Run(static () => GameCore.Instance!.CurrentRuleset.BotsConfigObject!.MatchmakingSelectorConfig!);
        var kinds = match.Referee.PlayersCollection.BotsInGame.Select(static bot => bot.GetComponent<PlayerController>()!.Profile!.CharacterKey).Distinct().ToList();
        Assert.All(kinds, kind => Assert.True(named.Brings(kind), kind));
        Assert.InRange(kinds.Count, 3, 6);
    }

    [Fact]
    public void The_last_rival_of_a_beginner_falls_to_nobody_else()
    {
        var (match, ann) = OpenMatch.Hosted("ann", "tutorial_bot_1", type: MatchType.TutorialMatch);
        using var _ = match;
        var players = match.Referee.PlayersCollection;
        match.Kill([.. players.BotsInGame.Skip(1)]);

        // Neither the fire nor a guard takes him away.
        var last = players.BotsInGame.Single();
        match.Kill([last]);
        match.Kill([last], players.GuardsInGame[0]);
        Assert.Equal((MatchState.Running, false), (match.Referee.State, last.GetComponent<HealthController>()!.IsDead()));

        match.Kill([last], ann.Own!.SceneObject);
        Assert.Equal(MatchState.Finish, match.Referee.State);
        Assert.Empty(match.Errors);
    }
}
