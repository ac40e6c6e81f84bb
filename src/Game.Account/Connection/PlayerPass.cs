using System.Security.Cryptography;
using System.Text;

namespace Game.Account.Connection;

/// <summary>Proves for one purpose who a player is. It travels where others may read it, and tells nothing of the token that opens the account.</summary>
/// <remarks>The purpose is the id of the match that he wants to enter, or the address of what he wants to read.</remarks>
public static class PlayerPass
{
    /// <summary>The purpose of the token that services for popups, rules, journeys and wheels ask for.</summary>
    public const string LiveOps = "live-ops";

    private const string Kind = "player";

    /// <summary>Makes the pass of somebody who has the account's token.</summary>
    public static string Create(string token, string playerId, string purpose) => Create(LoginToken.HashOf(token), playerId, purpose);

    public static string Create(byte[] tokenHash, string playerId, string purpose) =>
        $"{Kind}:{playerId}:{Convert.ToHexString(HMACSHA256.HashData(tokenHash, Encoding.UTF8.GetBytes($"{playerId} {purpose}")))}";

    /// <summary>Whose pass it claims to be; none when it is no pass.</summary>
    public static string? FindPlayerId(string pass) => pass.Split(':') is [Kind, var playerId, _] ? playerId : null;

    public static bool IsValid(string pass, byte[] tokenHash, string playerId, string purpose) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(pass), Encoding.UTF8.GetBytes(Create(tokenHash, playerId, purpose)));
}
