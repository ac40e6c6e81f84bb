using Game.Match.Players;

namespace Game.Match.Specials;

/// <summary>An object that an area affects. Specials derive from it to store their changes to the object.</summary>
public class AffectedPlayer
{
    public PlayerController? PlayerController { get; init; }
}
