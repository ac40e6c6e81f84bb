using Game.Account.Routes;
using Game.Account.Teams;
using Game.Account.Tutorials;
using Game.Metagame.Players;
using Game.Metagame.Teams;
using Game.Platform.Links;
using Game.Screens.Friends;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Teams;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Links;

/// <summary>Follows a link that the player has opened outside of the game: sends a friend request, or joins a team.</summary>
[InMenus]
public sealed partial class LinkFollower : IDisposable
{
    [Dependency] private partial DeepLinkingUtils Links { get; }
    [Dependency] private partial FriendsApiService Friends { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial MetagameTeamClient Teams { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly CancellationTokenSource _end = new();

    public LinkFollower()
    {
        Links.InfoChanged += Look;
        Look();
    }

    public void Dispose()
    {
        _end.Cancel();
        Links.InfoChanged -= Look;
    }

    private void Look() => Follow().Forget();

    private async Task Follow()
    {
        // If the link has woken the machine, the game has to reconnect first.
        await GameTask.Until(() => Wireframe.CurrentLoadingViewController == null, _end.Token);

        // A new player finishes the tutorial first. The link is followed on the first visit to the home screen.
        if (!Player.TutorialStep.IsComplete)
            return;

        if (Links.HasFriendRequest)
            await Befriend(Links.ConsumeFriendRequest());
        else if (Links.HasMatchRequest)
            JoinTeam(Links.ConsumeMatchRequest().ToLowerInvariant()).Forget();
    }

    /// <summary>Sends the friend request, and shows the list of friends if the player is on the home screen.</summary>
    private async Task Befriend(string playerId)
    {
        if (await Friends.CreateFriendRequest(playerId) && Wireframe.GetActiveSceneViewController()?.GetTopMostViewController() is MainMenuController)
            await Screens.Open<PlayerFriendsViewController>();
    }

    private async Task JoinTeam(string code)
    {
        try
        {
            await Teams.Join(code);
            Menus.GoHome();
        }
        catch (RequestException refusal)
        {
            Wireframe.ShowMessage(EnterTeamCodeViewController.KeyOf(refusal), ToastMessageType.Error);
        }
    }
}
