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

/// <summary>Does what a link says that the player has opened outside of the game: asks somebody to be his friend, or joins a team.</summary>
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
        // A machine that was woken by the link has yet to find the server again.
        await GameTask.Until(() => Wireframe.CurrentLoadingViewController == null, _end.Token);

        // Whoever came by such a link learns the game first, and finds his friend when he comes home after that.
        if (!Player.TutorialStep.IsComplete)
            return;

        if (Links.HasFriendRequest)
            await Befriend(Links.ConsumeFriendRequest());
        else if (Links.HasMatchRequest)
            JoinTeam(Links.ConsumeMatchRequest().ToLowerInvariant()).Forget();
    }

    /// <summary>Who is at home sees then whom he has.</summary>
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
