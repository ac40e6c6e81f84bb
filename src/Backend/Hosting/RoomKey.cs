using System.Security.Cryptography;
using System.Text;

namespace Backend.Hosting;

/// <summary>The secret by which match servers authenticate.</summary>
public static class RoomKey
{
    /// <summary>The connection option in which match servers send the secret.</summary>
    public const string Option = "room_key";

    /// <summary>The connection option by which a program with the secret declares itself an operator's command rather than a match server.</summary>
    public const string OperatorOption = "operator";

    internal static bool IsSame(string shown, string? key) => key != null && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(shown), Encoding.UTF8.GetBytes(key));
}
