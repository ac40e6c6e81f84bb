namespace Game.Match.Network;

/// <summary>The metagame server's answer about a player whom it has admitted to the match.</summary>
/// <param name="PlayerId">The player to whom the access token belongs.</param>
/// <param name="TeamId">The player's team.</param>
/// <param name="EstimatedTimeSeconds">The expected duration of the lobby in seconds.</param>
public readonly record struct AuthorizedPlayerRoom(string PlayerId, string TeamId, int EstimatedTimeSeconds);
