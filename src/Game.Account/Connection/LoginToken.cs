using System.Security.Cryptography;
using System.Text;

namespace Game.Account.Connection;

/// <summary>The secret that opens an account. Its owner alone has it; servers know no more than its hash.</summary>
public static class LoginToken
{
    public static byte[] HashOf(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));
}
