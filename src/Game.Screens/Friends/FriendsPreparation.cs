using Game.Screens.Navigation;

namespace Game.Screens.Friends;

/// <summary>Makes the lists of friends ready.</summary>
[InMenus]
internal sealed class FriendsPreparation() : Preparation(quiet: 7)
{
    protected override IReadOnlyList<string> Templates => ["PlayerFriendsView"];
}
