namespace Game.Match.Network;

/// <summary>The server's side of the connections of a match.</summary>
public sealed class GameNetworkServer
{
    public string MatchId { get; } = Guid.NewGuid().ToString();
}
