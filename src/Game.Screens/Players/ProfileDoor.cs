/*
 * Opens the profile screen with the player's own public id, read from the player cache on
 * entering; no condition ever closes this door.
 */
using Game.Metagame.Players;
using Game.Screens.Home;

namespace Game.Screens.Players;

/// <summary>The button that opens the player's own profile.</summary>
[Door(DoorPlace.Profile)]
internal sealed partial class ProfileDoor : Door
{
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial Screens Screens { get; }

    public override bool IsOpen => true;
    public override void Enter() => Screens.Open<PlayerProfileViewController>(Player.PublicId).Forget();
}
