using Game.Screens.Navigation;

namespace Game.Screens.Players;

/// <summary>Makes ready what the first profile needs, and the clan behind it.</summary>
[InMenus]
internal sealed class ProfilePreparation() : Preparation(quiet: 5)
{
    protected override IReadOnlyList<string> Templates => ["CollectionCharCell", "PlayerProfileView", "ClanInfoPopupView"];
}
