using System.Security.Cryptography;
using System.Text;

namespace Game.Account.Connection;

/// <summary>Proves a player's identity for one purpose. It may be sent where
/// others can read it, since it does not reveal the account's token.</summary>
/// <remarks>The purpose is the id of the match to enter, or the path of the data to read.</remarks>
public static class PlayerPass
{
    /// <summary>The purpose of passes for the services behind popups, rules, journeys and wheels.</summary>
    public const string LiveOps = "live-ops";

    private const string Kind = "player";

    /// <summary>Creates a pass from the account's token.</summary>
    public static string Create(string token, string playerId, string purpose) => Create(LoginToken.HashOf(token), playerId, purpose);

    public static string Create(byte[] tokenHash, string playerId, string purpose) =>
        $"{Kind}:{playerId}:{Convert.ToHexString(HMACSHA256.HashData(tokenHash, Encoding.UTF8.GetBytes($"{playerId} {purpose}")))}";

    /// <summary>The player id that a pass claims, unverified; null if the text is no pass.</summary>
    public static string? FindPlayerId(string pass) => pass.Split(':') is [Kind, var playerId, _] ? playerId : null;

    public static bool IsValid(string pass, byte[] tokenHash, string playerId, string purpose) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(pass), Encoding.UTF8.GetBytes(Create(tokenHash, playerId, purpose)));
}
