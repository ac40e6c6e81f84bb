/*
 * Checks both directions of links. Activated links must turn into requests for a team (m) or a
 * friend (f), which the sample server hands to Take, and invitations must produce links of that
 * same form. Take records each code in _asked, so the tests can tell when and in which order
 * requests went out.
 */
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Platform.Links;
using Game.Platform.Publisher;
using Game.Screens.Friends;
using Game.Screens.Home;
using Game.Screens.Links;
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
        // Without menus the link is only remembered. Its request goes out after the main menu has
        // opened.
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
        // The code K7M2Q from the link reaches the server in lower case.
        Assert.Equal(["k7m2q", "4f1c09ab", "full"], _asked);
    }

    /// <summary>
    /// An empty link stands for a host that others can't reach, where inviting must be impossible.
    /// An address with colons has to appear in brackets, as a URI demands.
    /// </summary>
    [Theory]
    [InlineData("play.example.org", "thicket://play.example.org/?")]
    [InlineData("2001:db8::7", "thicket://[2001:db8::7]/?")]
    [InlineData("localhost", "")]
    [InlineData("127.0.0.1", "")]
    [InlineData("local", "")]
    public void Invitations_lead_to_the_players_own_server_where_others_can_reach_it(string host, string link)
    {
        Account.Player.Data.Id = "4f1c09ab-77d0-4c7e-9a51-d04f0a51e2c3";
        Account.AbTests.Data.Groups["invite_friend_button"] = "true";
        Runtime.Set(new EnvironmentData { MetagameUrl = host });
        Runtime.Set<ICorvixWrapper>(new CommunityEdition());
        Runtime.Get<CorvixClient>().Init().Forget();
        var invitations = Runtime.Get<Invitations>();
        Assert.Equal(link.Length > 0, invitations.ArePossible);
        if (link.Length == 0)
            return;

        Assert.EndsWith($"{link}m=K7M2Q", invitations.ToTeam("K7M2Q"), StringComparison.Ordinal);
        Assert.EndsWith($"{link}f={Account.Player.Data.Id}", invitations.ToFriends(), StringComparison.Ordinal);
    }

    [Fact]
    public void Who_came_by_a_link_learns_the_game_first()
    {
        var links = Runtime.Get<DeepLinkingUtils>();
        links.Activate("thicket://example.com/?m=K7M2Q");
        Open<MainMenuController>(Account);
        Wait(0.5);
        // The main menu is open, yet the request still waits instead of being used up or dropped.
        Assert.True(links.HasMatchRequest);
    }

    private DefaultAnswer Take(string code)
    {
        // Recorded before the refusal is thrown, so "full" counts as asked too.
        _asked.Add(code);
        return code != "full" ? new DefaultAnswer() : throw new RequestException(QuenzaCodes.PreconditionFailed, "team already is full");
    }
}
