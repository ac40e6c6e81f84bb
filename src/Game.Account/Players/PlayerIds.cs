using System.Security.Cryptography;
using System.Text;

namespace Game.Account.Players;

/// <summary>Shortens player ids to their first eight characters, which people can read out to each other and by which friends can be found.</summary>
public static class PlayerIds
{
    private const int Length = 8;
    private const string Nobody = "AnyPlayerName";

    /// <summary>The short id; empty if the id does not have the usual form.</summary>
    public static string DisplayablePlayerId(string? id) => id is { Length: >= Length } && IsValidDisplayablePlayerID(id[..Length]) ? id[..Length] : "";

    public static bool IsValidDisplayablePlayerID(string id) => id.Length == Length && id.All(char.IsAsciiHexDigitLower);

    /// <summary>The short id that others see.</summary>
    public static string Introduce(string? id, string? playerName) => DisplayablePlayerId(id) is { Length: > 0 } shortId ? shortId : FakeDisplayablePlayerId(playerName);

    /// <summary>A short id for players without one, such as bots. It depends only on the name.</summary>
    public static string FakeDisplayablePlayerId(string? playerName) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(string.IsNullOrEmpty(playerName) ? Nobody : playerName)))[..Length];
}
