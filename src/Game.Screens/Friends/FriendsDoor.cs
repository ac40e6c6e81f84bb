using Game.Screens.Home;
using Game.Screens.Widgets;

namespace Game.Screens.Friends;

/// <summary>Leads from the home screen to the player's friends, and counts friend requests.</summary>
[Door(DoorPlace.Friends)]
public sealed partial class FriendsDoor : Door
{
    [Dependency] private partial BadgeSystem Badges { get; }
    [Dependency] private partial Screens Screens { get; }

    public override bool IsOpen => true;
    public override int News => Badges.GetBadgeNumber(BadgeType.FriendRequests);
    public override void Enter() => Screens.Open<PlayerFriendsViewController>().Forget();
}
