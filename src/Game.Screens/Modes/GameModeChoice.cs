using Game.Account.Modes;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Teams;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Modes;

/// <summary>Lets the player's team play something else, or tells him why not.</summary>
/// <param name="origin">The screen on which he chooses.</param>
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

        // The visit to the screen may end before the answer comes.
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

/// <summary>The player's team plays something else.</summary>
/// <param name="ChangeOrigin">Who or what has chosen that.</param>
/// <param name="InteractionId">The visit to the screen on which the player has chosen it.</param>
[AnalyticsEvent("GameModeChange")]
internal sealed record GameModeChange(string OldGameMode, string NewGameMode, string ChangeOrigin, string? InteractionId = null);
