using Engine;

namespace Game.Match.Health;

/// <summary>Knows where a player moves.</summary>
public partial class PlayerStatusController : Behaviour
{
    public PlayerStatus Status { get; set; }
}
