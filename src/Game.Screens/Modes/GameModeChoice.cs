using Game.Account.Modes;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Teams;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Modes;

/// <summary>Changes the game mode of the player's team, or tells the player why that is not possible.</summary>
/// <param name="origin">The screen of the choice.</param>
internal sealed partial class GameModeChoice(string origin)
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameTeamClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    public async Task Play(MetagameGameModeSlot slot)
    {
        var team = Caches.TeamCache;
        if (slot.Key == team.ActualGameModeSlot?.Key || slot.GetActiveGameMode(Caches.Clock.Now()) is not { } mode)
            return;

        if (team.ActualTeam is { IsValid: true, Me: not { IsTeamOwner: true } })
        {
            Wireframe.ShowMessage("main_menu_gamemode_only_owner_msg", ToastMessageType.ForbiddenAction);
            return;
        }

        // Read before the request, because the visit to the screen may end before the answer arrives.
        var (before, interaction) = (team.ActualGameMode?.Type, Analytics.GetInteractionId(origin));
        try
        {
            if (team.ActualTeam.IsValid)
                await Client.ChangeGameMode(mode.Type);
            else
                await Client.CreateTeam(mode.Type);
        }
        catch (RequestException)
        {
            Wireframe.ShowMessage("main_menu_error_msg_gamemode", ToastMessageType.Error);
            return;
        }

        if (before != mode.Type)
            Analytics.Send(new GameModeChange(before?.ToString() ?? "", mode.Key, origin, interaction));
    }
}

/// <summary>Reports a change of the team's game mode.</summary>
/// <param name="ChangeOrigin">The screen or the event that has caused it.</param>
/// <param name="InteractionId">The visit to the screen on which the player has chosen it.</param>
[AnalyticsEvent("GameModeChange")]
internal sealed record GameModeChange(string OldGameMode, string NewGameMode, string ChangeOrigin, string? InteractionId = null);
