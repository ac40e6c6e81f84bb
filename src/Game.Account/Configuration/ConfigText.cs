using System.Security.Cryptography;
using System.Text;

namespace Game.Account.Configuration;

/// <summary>The game configuration as it travels: JSON, named by its hash, which proves that it is the one that the server meant.</summary>
public static class ConfigText
{
    public static string HashOf(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
