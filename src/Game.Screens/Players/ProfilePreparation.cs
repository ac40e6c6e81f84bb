using Game.Screens.Navigation;

namespace Game.Screens.Players;

/// <summary>Loads the profile's templates ahead, and those of the clan that opens from it.</summary>
[InMenus]
internal sealed class ProfilePreparation() : Preparation(quiet: 5)
{
    protected override IReadOnlyList<string> Templates => ["CollectionCharCell", "PlayerProfileView", "ClanInfoPopupView"];
}
