/*
 * Opens the team sidebar, or a popup with a request to join, in the state named after "Team.".
 * Some cases change the cached account once the sidebar is open. Others act on the sidebar or send
 * an invitation after a short delay through Later, by which time Show has already returned.
 * Unknown states return false without opening anything.
 */
using Engine.Ui;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Publisher;
using Game.Screens.Navigation;
using Game.Screens.Teams;
using Protos;

namespace Thicket.Views;

/// <summary>
/// Shows other states of teams: "Team.alone" before the player opens one, "Team.locked" while the player may not, "Team.share" where players of the
/// publisher can chat, "Team.balloon" with details of another team, "Team.wish" with a player who wants to join, and "Team.newer", "Team.older"
/// and "Team.other" for friends with another version of the game.
/// </summary>
[View]
internal sealed class TeamSheet : IView
{
    private const string Prefix = "Team.";
    private const float SecondsToCome = 0.6f;

    public static bool Show(string name)
    {
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase))
            return false;

        switch (name[Prefix.Length..].ToLowerInvariant())
        {
            case "wish":
                SampleScreens.Open<TeamInvitePopupViewController>(new TeamRequest(TeamUpRequestType.JoinTeam, "bo", "竹子终结者", 1240, "k7m2q", "", []));
                return true;
            case "alone":
                Open();
                // The new team has one member, "ann", who also owns it.
                Account.Get<Team>().Replace(new Team { Id = "k7m2q", OwnerId = "ann", GameMode = "solo", Members = { new TeamMember { Id = "ann" } } });
                return true;
            case "locked":
                Open();
                Account.UnlockedFeatures.Data.Features["2_trio"] = false;
                Account.UnlockedFeatures.Touch();
                return true;
            case "share":
                // Both are registered before the client is initialised and the sidebar opens, so
                // that they can be found by then.
                Runtime.Current.Set<ICorvixWrapper>(new CommunityEdition());
                Runtime.Current.Set(new EnvironmentData { MetagameUrl = "play.example.org" });
                Runtime.Current.Get<CorvixClient>().Init().Forget();
                Open();
                Account.AbTests.Data.Groups["invite_friend_button"] = "true";
                Account.AbTests.Touch();
                return true;
            case "balloon":
                Open();
                // Takes the first cell whose button offers to ask for joining. The cells must have
                // arrived within the delay, because First throws if there is none.
                Later(static () => Runtime.Current.Scenes.FindAll<TeamUpEnhancedCellView>().First(static cell => cell.State == JoinButtonState.AskToJoin).ShowTeam()).Forget();
                return true;
            case "newer":
                return Refuse(OnlineStatus.Newer);
            case "older":
                return Refuse(OnlineStatus.Older);
            case "other":
                return Refuse(OnlineStatus.OtherStack);
            default:
                return false;
        }
    }

    /// <summary>
    /// Looked up on each access, so it follows the current runtime. The cases read it only after
    /// Open.
    /// </summary>
    private static Game.Account.PlayerAccount Account => Runtime.Current.Get<MetagameCacheCollection>().Account;

    private static void Open() => SampleScreens.Open<TeamUpSidebarViewController>();

    /// <summary>
    /// Opens the sidebar and, after the delay, invites "bo" with the given status. The result is
    /// true so that Show can return it directly.
    /// </summary>
    private static bool Refuse(OnlineStatus status)
    {
        Open();
        Later(() => Runtime.Current.Get<TeamInvitations>().Invite("bo", status).Forget()).Forget();
        return true;
    }

    /// <summary>
    /// Runs an action after 0.6 seconds. Callers forget the task, so an exception in the action
    /// doesn't reach Show.
    /// </summary>
    private static async Task Later(Action act)
    {
        await GameTask.Delay(SecondsToCome);
        act();
    }
}
