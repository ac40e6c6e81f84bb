using System.Globalization;
using Engine.Input;
using Engine.Ui;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;
using Game.Platform.Sound;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Hud;

public sealed class DeathmatchTests
{
    /// <summary>The match is set to end after one kill.</summary>
    [Fact]
    public void Points_are_shown_as_they_come_and_at_the_end_for_each_player()
    {
        using var match = new HudMatch("deathmatch");
        var own = match.Ann.Own!;
        var rules = match.Ann.Side.Run(static () => GameCore.MatchReferee!.RulesCollection!.GetRulesComponent<ScoreVictoryRules>()!);
        Assert.True(match.Find<GameplayTimerView>().SceneObject.ActiveSelf);
        Assert.Equal(2, match.Find<DeathmatchGameplayInfo>().GetComponentsInChildren<ScoreBarView>().Length);

        var enemies = match.Bots.Where(bot => !match.Referee.TeamManager.IsSameTeam(own.NetId, bot.GetComponent<Game.Match.Players.PlayerController>()!.NetId, strongOnly: false)).ToArray();
        match.Kill(enemies[0], own.SceneObject);
        var points = rules.PlayerPointsById[own.NetId];
        Assert.Equal(points, match.Find<ScoreBarView>("playerScoreBar").Score);

        match.Ann.Side.Run(() => rules.PointsToEnd = (int)points + 1);
        match.Kill(enemies[1], own.SceneObject);
        match.Wait(4);
        var overview = match.Find<GameplayWinnerView>().Overview!;
        Assert.Equal($"{points + 1} – 0", overview.Score);
        Assert.Equal((false, false), (match.Find<DeathmatchGameplayInfo>().SceneObject.ActiveInHierarchy, match.Find<GameplayTimerView>().SceneObject.ActiveInHierarchy));
        Assert.Single(overview.Players, static player => player.IsCurrentPlayer && player.IsCurrentPlayerTeam);
        Assert.Contains(overview.Players, static player => !player.IsCurrentPlayerTeam);
        Assert.Equal(overview.BlueTeamScore, overview.Players.Where(static player => player.IsCurrentPlayerTeam).Sum(static player => int.Parse(player.Score, CultureInfo.InvariantCulture)));

        var winners = match.Find<GameplayWinnerView>();
        Assert.Contains($"Points: {points + 1}", match.Texts);
        match.Ann.Side.Run(winners.ToggleOverview);
        Assert.True(winners.ShowsOverview);
        match.Ann.Side.Run(static () => Runtime.Current.Get<InputState>().SetKey(Key.Escape, true));
        match.Wait(0.1);
        Assert.False(winners.ShowsOverview);
    }

    [Fact]
    public void Whoever_is_out_is_told_that_he_comes_back()
    {
        using var match = new HudMatch("deathmatch");
        match.Kill(match.Ann.Own!.SceneObject, null);
        match.Wait(0.5);
        Assert.Contains("You're out!", match.Texts);

        match.Wait(8);
        Assert.DoesNotContain("You're out!", match.Texts);
    }

    /// <summary>Clients hear of the last hit only after the death.</summary>
    [Fact]
    public void Whoever_is_out_on_a_server_sees_no_red_sides()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        using var match = OpenMatch.Dedicated(gameMode: "deathmatch");
        var ann = match.Join("ann");
        var danger = ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate().GetComponentInChildren<GameplayDangerView>()!);
        match.WaitForStart();
        match.Kill([match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!]);
        match.Wait(0.5);
        Assert.Equal((false, 0), (danger.IsPlayingLoop, danger.GetComponentInChildren<CanvasGroup>()!.Alpha));
    }

    [Fact]
    public void The_music_of_the_last_winners_does_not_accompany_the_next_match()
    {
        using var match = new HudMatch("deathmatch");
        match.LoadSounds();
        match.Ann.Side.Run(() =>
        {
            SoundsManager.SetSwitch("tdm_music", "match_victory");
            match.Root.Destroy();
        });
        match.Wait(0.1);
        match.Ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate());
        match.Wait(1);
        Assert.True(match.Runtime.Get<AudioSystem>().IsPlaying("DeathmatchMusic"));
    }
}
