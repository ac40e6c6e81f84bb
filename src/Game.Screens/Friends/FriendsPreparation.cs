using Game.Screens.Navigation;

namespace Game.Screens.Friends;

/// <summary>Creates the lists of friends in advance.</summary>
[InMenus]
internal sealed class FriendsPreparation() : Preparation(quiet: 7)
{
    protected override IReadOnlyList<string> Templates => ["PlayerFriendsView"];
}
