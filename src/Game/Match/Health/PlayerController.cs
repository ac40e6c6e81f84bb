using Game.Match.Core;

namespace Game.Match.Health;

/// <summary>The networked root of a player's object; its network id identifies the player.</summary>
public partial class PlayerController : GameNetworkBehaviour
{
    /// <summary>The player's account; none before the profile is set up.</summary>
    public string? PlayerId { get; set; }
}
