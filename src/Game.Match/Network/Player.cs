namespace Game.Match.Network;

/// <summary>The credentials with which a player reaches the servers.</summary>
/// <param name="AccessToken">Proves who the player is; nobody else may see it.</param>
/// <param name="PublicId">The player's id as everybody may know it.</param>
public sealed record Player(string AccessToken, string PublicId)
{
    /// <summary>Without the token, so that it stands in no log.</summary>
    public override string ToString() => PublicId;
}
