using System.Globalization;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;
using Game.Platform.Assets;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Tests.Hud;

public sealed class GameplayViewTests
{
    [Fact]
    public void What_comes_up_during_a_match_lies_on_it_and_can_be_closed()
    {
        using var match = new HudMatch();
        var popup = match.Ann.Side.Run(static () =>
        {
            Runtime.Current.Get<Screens>().Open<GenericPopupViewController>(setup: static popup => popup.Heading = "Oh").Forget();
            return Runtime.Current.Get<SceneWireframe>().CurrentViewController!.GetTopMostViewController();
        });
        Assert.Equal((match.Root.Scene, "GAMEPLAY"), (popup.ViewSceneObject!.Scene, ((GenericPopupViewController)popup).OriginalLocation));
        Assert.All(match.Root.GetComponentsInChildren<Camera>(includeInactive: true), camera => Assert.True(camera.Depth < popup.View()!.GetDepth()));
        Assert.True(match.Runtime.Get<EventSystem>().Enabled);

        // Further presses of the back key do not close the match itself.
        match.Wait(0.5);
        match.Ann.Side.Run(static () => Runtime.Current.Get<SceneWireframe>().OnBackPressed());
        match.Ann.Side.Run(static () => Runtime.Current.Get<SceneWireframe>().OnBackPressed());
        match.Wait(0.1);
        Assert.Equal((false, true), (popup.ViewSceneObject.Exists(), match.Root.ActiveInHierarchy));
    }

    [Fact]
    public void A_level_shows_in_the_health_as_on_the_animals_card()
    {
        using var match = new HudMatch(character: "frog");
        var card = match.Ann.Side.Run(static () =>
        {
            const int level = 3;
            Runtime.Current.Get<MainPlayerHolder>().Behaviour!.Profile!.CharacterLevel = level;
            var frog = Runtime.Current.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!.GetCharacterByKey("frog", 0)!;
            return frog.GetDurabilityModifiers(level, new GameSkillsConfig(new ContentAssets())).Sum(static line => line.Value);
        });
        match.Wait(0.2);
        Assert.Contains(card.ToString("N0", CultureInfo.InvariantCulture), match.Texts);
    }

    /// <summary>The match ends for beginners as soon as they are beaten.</summary>
    [Fact]
    public void A_beginner_sees_the_own_fall_before_the_results()
    {
        using var match = new HudMatch("tutorial_bot_1", type: MatchType.TutorialMatch);
        match.Kill(match.Ann.Own!.SceneObject, match.Bots[0]);
        match.Wait(0.7);
        Assert.False(match.Exit.Left.IsCompleted);
        match.Wait(0.7);
        Assert.True(match.Exit.Left.IsCompleted);
    }

    /// <summary>Players far away have no object on the client, but they count.</summary>
    [Fact]
    public void It_counts_everybody_who_is_left_and_the_time_since_the_match_began()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        using var match = OpenMatch.Dedicated(lobbySeconds: 10);
        var ann = match.Join("ann");
        var counters = ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate())
            .GetComponentsInChildren<Text>().Where(static text => text.Name == "amount").ToArray();
        match.Wait(12);
        var players = match.Referee.PlayersCollection;
        Assert.Contains(counters, text => text.Value == (players.AllInGamePlayers.Count + players.GuardsInGame.Count).ToString(CultureInfo.InvariantCulture));
        var seconds = match.ServerSide.Run(static () => GameCore.MatchReferee!.TicksSinceMatchStarted / 20);
        Assert.Contains(counters, text => text.Value == $"0:{seconds:00}" || text.Value == $"0:{seconds + 1:00}");

        match.Kill([.. players.BotsInGame.Take(3)]);
        match.Wait(0.5);
        Assert.Contains(counters, text => text.Value == (players.AllInGamePlayers.Count + players.GuardsInGame.Count).ToString(CultureInfo.InvariantCulture));
    }
}
