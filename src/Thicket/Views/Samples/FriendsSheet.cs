using Game.Screens.Friends;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>Shows the friends' screen of a player without friends, "Friends.none", or with requests from others, "Friends.requests".</summary>
[View]
internal sealed class FriendsSheet : IView
{
    public static bool Show(string name)
    {
        var page = name.ToLowerInvariant();
        if (page is not ("friends.none" or "friends.requests"))
            return false;

        var account = SampleScreens.LogIn();
        FriendSamples.Furnish(account, hasFriends: page != "friends.none");
        var screen = SampleScreens.Open<PlayerFriendsViewController>(account);
        if (page == "friends.requests")
            screen.Tabs.Selected = FriendsPage.Requests;

        return true;
    }
}
