using System.Security.Cryptography;
using System.Text;

namespace Game.Account.Players;

/// <summary>Shortens the ids of players to what people can read out: the first eight characters, which also find a friend.</summary>
public static class PlayerIds
{
    private const int Length = 8;
    private const string Nobody = "AnyPlayerName";

    /// <summary>The short id; empty for an id that has none.</summary>
    public static string DisplayablePlayerId(string? id) => id is { Length: >= Length } && IsValidDisplayablePlayerID(id[..Length]) ? id[..Length] : "";

    public static bool IsValidDisplayablePlayerID(string id) => id.Length == Length && id.All(char.IsAsciiHexDigitLower);

    /// <summary>The short id by which others know a player.</summary>
    public static string Introduce(string? id, string? playerName) => DisplayablePlayerId(id) is { Length: > 0 } shortId ? shortId : FakeDisplayablePlayerId(playerName);

    /// <summary>Something like a short id for a player who has none, such as a bot; always the same for the same name.</summary>
    public static string FakeDisplayablePlayerId(string? playerName) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(string.IsNullOrEmpty(playerName) ? Nobody : playerName)))[..Length];
}
