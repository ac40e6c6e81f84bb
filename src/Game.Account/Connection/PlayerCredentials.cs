namespace Game.Account.Connection;

/// <summary>What a player shows to match servers.</summary>
public interface IPlayerCredentials
{
    /// <summary>Proves who the player is; nobody else may see it.</summary>
    string AccessToken { get; }

    /// <summary>The player's id as everybody may know it.</summary>
    string PublicId { get; }
}

/// <summary>Credentials that stay what they are, such as those of a guest.</summary>
public sealed record PlayerCredentials(string AccessToken, string PublicId) : IPlayerCredentials
{
    /// <summary>Without the token, so that it stands in no log.</summary>
    public override string ToString() => PublicId;
}
