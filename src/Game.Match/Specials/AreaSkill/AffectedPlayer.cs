using Game.Match.Players;

namespace Game.Match.Specials;

/// <summary>Somebody whom an area affects; specials derive from it to keep what they did to him.</summary>
public class AffectedPlayer
{
    public PlayerController? PlayerController { get; init; }
}
