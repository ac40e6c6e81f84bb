namespace Game.Match.Network;

/// <summary>What the metagame server said of a player it let into the match.</summary>
/// <param name="PlayerId">The player whom the access token belongs to.</param>
/// <param name="TeamId">Whom the player plays with.</param>
/// <param name="EstimatedTimeSeconds">How long the lobby is expected to last.</param>
public readonly record struct AuthorizedPlayerRoom(string PlayerId, string TeamId, int EstimatedTimeSeconds);
