namespace Game.Match.Network;

/// <summary>What this program knows of its own player.</summary>
public sealed class MetagamePlayerCache(Player player)
{
    public Player Player { get; set; } = player;
}
