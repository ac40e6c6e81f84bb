using Game.Account.Modes;
using Game.Metagame;
using Game.Platform.Reporting;
using Game.Screens.Matchmaking;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>What lies between a tap on the button that says so and a match.</summary>
internal sealed partial class PlayRoad
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MatchEntry Matches { get; }

    public void Play()
    {
        if (Caches.TeamCache.ActualGameMode?.Type.IsEventGameMode() == true)
            PlayEvent();
        else
            PlayMode();
    }

    private void PlayEvent()
    {
        if (Caches.PlayerCache.EventEnergy == null)
            Log.Error("Tried starting an event battle with EventEnergy null. Aborting.");
        else if (!Caches.PlayerCache.HasEnoughEnergyToEvent)
            Wireframe.ShowMessage("main_menu_no_event_energy", ToastMessageType.ForbiddenAction);
        else
            Matches.Play(new MatchWish { IsPayingEnergy = true });
    }

    private void PlayMode()
    {
        Caches.LiveOpsEventsCache.ResetEventsAccumulatedPoints();
        var mode = Caches.TeamCache.ActualGameMode;
        if (mode is { TeamSize: >= 2 } && Caches.TeamCache.ActualTeam.Size < mode.TeamSize)
            Wireframe.ShowMessage("main_menu_warning_reduced_team", ToastMessageType.Warning);

        Matches.Play(new MatchWish { GameModeSlotsGroup = mode?.Spec.GameModeSlotsGroup });
    }
}
