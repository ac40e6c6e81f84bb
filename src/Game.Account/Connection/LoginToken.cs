using System.Security.Cryptography;
using System.Text;

namespace Game.Account.Connection;

/// <summary>The secret token of an account. Only the player's device stores it; servers store its hash.</summary>
public static class LoginToken
{
    private const int Bytes = 32;

    public static string Create() => Convert.ToHexString(RandomNumberGenerator.GetBytes(Bytes));

    /// <summary>True if the text has the form of a token.</summary>
    public static bool IsProper(string token) => token.Length == 2 * Bytes && token.All(char.IsAsciiHexDigit);

    public static byte[] HashOf(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));
}
