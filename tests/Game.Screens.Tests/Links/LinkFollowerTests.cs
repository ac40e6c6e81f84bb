using Game.Account.Routes;
using Game.Platform.Links;
using Game.Screens.Friends;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Tests.Links;

public sealed class LinkFollowerTests : ScreenTest
{
    private readonly List<string> _asked = [];

    [Fact]
    public void What_a_link_says_happens_once_the_player_is_in_the_menus()
    {
        _ = Account;
        Runtime.Get<SampleServer>().Answer("metagame.teamHandler.join", args => Take(((JoinTeamArgs)args).TeamId));
        Runtime.Get<SampleServer>().Answer("metagame.friendHandler.createFriendRequest", args => Take(((CreateFriendRequestArgs)args).RequesteeId));
        var links = Runtime.Get<DeepLinkingUtils>();
        links.Activate("thicket://example.com/?m=K7M2Q");
        Assert.Empty(_asked);
        Open<MainMenuController>();
        links.Activate("thicket://example.com/?f=4f1c09ab");
        Wait(0.5);
        See("Friend request sent!");
        On<PlayerFriendsViewController>();
        Wait(5);
        links.Activate("thicket://example.com/?m=full");
        Wait(0.5);
        See("That team is full");
        Assert.Equal(["k7m2q", "4f1c09ab", "full"], _asked);
    }

    [Fact]
    public void Who_came_by_a_link_learns_the_game_first()
    {
        var links = Runtime.Get<DeepLinkingUtils>();
        links.Activate("thicket://example.com/?m=K7M2Q");
        Open<MainMenuController>(Account);
        Wait(0.5);
        Assert.True(links.HasMatchRequest);
    }

    private DefaultAnswer Take(string code)
    {
        _asked.Add(code);
        return code != "full" ? new DefaultAnswer() : throw new RequestException(QuenzaCodes.PreconditionFailed, "team already is full");
    }
}
