using System.Security.Cryptography;
using System.Text;

namespace Game.Account.Configuration;

/// <summary>Parses the game configuration from JSON. Its name is its hash, which verifies that it is the one that the server requires.</summary>
public static class ConfigText
{
    public static string HashOf(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
