using System.Security.Cryptography;
using System.Text;
using Game.Account.Connection;

namespace Game.Account.Matches;

/// <summary>Proves to one match who a player is. It travels where others may read it, and tells nothing of the token that opens the account.</summary>
public static class MatchPass
{
    private const string Kind = "match";

    /// <summary>Makes the pass of a player who has the account's token.</summary>
    public static string Create(string token, string playerId, string matchId) => Create(LoginToken.HashOf(token), playerId, matchId);

    public static string Create(byte[] tokenHash, string playerId, string matchId) =>
        $"{Kind}:{playerId}:{Convert.ToHexString(HMACSHA256.HashData(tokenHash, Encoding.UTF8.GetBytes($"{playerId} {matchId}")))}";

    /// <summary>Whose pass it claims to be; none when it is no pass.</summary>
    public static string? FindPlayerId(string pass) => pass.Split(':') is [Kind, var playerId, _] ? playerId : null;

    public static bool IsValid(string pass, byte[] tokenHash, string playerId, string matchId) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(pass), Encoding.UTF8.GetBytes(Create(tokenHash, playerId, matchId)));
}
