using System.Security.Cryptography;
using System.Text;

namespace Game.Account.Connection;

/// <summary>The secret that opens an account. Its owner alone has it; servers know no more than its hash.</summary>
public static class LoginToken
{
    private const int Bytes = 32;

    public static string Create() => Convert.ToHexString(RandomNumberGenerator.GetBytes(Bytes));

    /// <summary>True when it can be the token of an account, here or elsewhere.</summary>
    public static bool IsProper(string token) => token.Length == 2 * Bytes && token.All(char.IsAsciiHexDigit);

    public static byte[] HashOf(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));
}
