using System.Security.Cryptography;
using System.Text;

namespace Backend.Hosting;

/// <summary>The secret by which match servers are known.</summary>
public static class RoomKey
{
    /// <summary>Under this name match servers show it when they connect.</summary>
    public const string Option = "room_key";

    /// <summary>By this option a program with the secret says that it is no match server, but brings a command of the user who runs the server.</summary>
    public const string OperatorOption = "operator";

    internal static bool IsSame(string shown, string? key) => key != null && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(shown), Encoding.UTF8.GetBytes(key));
}
