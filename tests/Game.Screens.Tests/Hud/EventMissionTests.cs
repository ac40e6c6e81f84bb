using Game.Match.Flow;
using Game.Match.Players;
using Game.Platform.Preferences;
using Game.Screens.Events;
using Game.Screens.Hud;
using Game.Screens.Navigation;

namespace Game.Screens.Tests.Hud;

public sealed class EventMissionTests : IDisposable
{
    private readonly HudMatch _match = new();

    [Fact]
    public void What_the_player_does_for_the_event_shows_one_after_the_other()
    {
        var missions = _match.Find<EventsMissionDropdown>();
        Begin(missions);
        Assert.Empty(missions.Tasks);

        _match.Ann.Side.Run(static () =>
        {
            EventSamples.BeginSpecialEvent(SampleScreens.LogIn());
            Runtime.Current.Get<PlayerPreferencesVolatile>().IsPayingEnergy = true;
        });
        Begin(missions);
        _match.Wait(1);
        Assert.Contains("Defeat a guard", _match.Texts);
        _match.Wait(5);
        Assert.Contains("Come first", _match.Texts);
        Assert.DoesNotContain("Defeat a guard", _match.Texts);

        var own = _match.Ann.Own!.SceneObject;
        _match.Kill(Find(isGuard: false), Find(isGuard: true));
        Assert.Null(missions.Accomplished);
        _match.Kill(Find(isGuard: true), own);
        _match.Kill(Find(isGuard: false), own);
        Assert.Contains("Defeat a guard", _match.Texts);
        _match.Wait(2);
        Assert.Contains("Defeat an animal", _match.Texts);
        _match.Wait(2);
        Assert.Contains("Come first", _match.Texts);
    }

    public void Dispose() => _match.Dispose();

    private void Begin(EventsMissionDropdown missions) => _match.Ann.Side.Run(() => missions.OnMatchStateChange(MatchState.Lobby, MatchState.Running, isServer: false));

    private SceneObject Find(bool isGuard) =>
        _match.Referee.PlayersCollection.BotsInGame.Concat(_match.Referee.PlayersCollection.GuardsInGame).First(bot => bot.GetComponent<PlayerController>()!.IsGuard == isGuard);
}
