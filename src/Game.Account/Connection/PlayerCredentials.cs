namespace Game.Account.Connection;

/// <summary>The credentials that a player sends to match servers.</summary>
public interface IPlayerCredentials
{
    /// <summary>The secret that proves the player's identity.</summary>
    string AccessToken { get; }

    /// <summary>The player's id, which everybody may see.</summary>
    string PublicId { get; }
}

/// <summary>Credentials that never change, such as those of a guest.</summary>
public sealed record PlayerCredentials(string AccessToken, string PublicId) : IPlayerCredentials
{
    /// <summary>Omits the token, so that it never appears in a log.</summary>
    public override string ToString() => PublicId;
}
