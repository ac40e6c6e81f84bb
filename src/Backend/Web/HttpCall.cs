using System.Text;
using Backend.Bans;
using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Web;

/// <summary>An HTTP request. Its data is unverified.</summary>
internal sealed class HttpCall
{
    private static readonly JsonParser Parser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    public required string Method { get; init; }

    /// <summary>The unescaped path, without host and query.</summary>
    public required string Path { get; init; }

    /// <summary>The part of the path after the route's own path.</summary>
    public string Rest { get; set; } = "";

    public required IReadOnlyDictionary<string, string> Query { get; init; }

    /// <summary>Header names are case-insensitive.</summary>
    public required IReadOnlyDictionary<string, string> Headers { get; init; }

    /// <summary>True if the connection is encrypted or stays on this machine.</summary>
    public required bool IsPrivate { get; init; }

    /// <summary>True if the client sends no further request on this connection.</summary>
    public required bool IsLast { get; init; }

    public byte[] Body { get; set; } = [];

    /// <summary>Parses a JSON body, ignoring unknown fields.</summary>
    /// <exception cref="RequestException">The body is not a valid message of this type.</exception>
    public T Read<T>() where T : IMessage<T>, new()
    {
        try
        {
            return Parser.Parse<T>(Encoding.UTF8.GetString(Body));
        }
        catch (Exception exception) when (exception is InvalidProtocolBufferException or InvalidJsonException)
        {
            throw new RequestException(QuenzaCodes.BadRequest, $"The body is no {typeof(T).Name}.");
        }
    }

    /// <summary>Authenticates the player by the <see cref="PlayerPass"/> in the request; null if there is
    /// no valid pass for this purpose, the connection is not private, or the player is banned.</summary>
    public Participant? FindPlayer(Transaction transaction, string purpose) =>
        IsPrivate && Headers.GetValueOrDefault("Authorization") is { } login && FindPass(login) is { } pass
        && PlayerPass.FindPlayerId(pass) is { } id && transaction.Find(id) is { } player && PlayerPass.IsValid(pass, player.TokenHash, id, purpose)
        && !ModerationRules.IsBanned(player.Account, transaction.Now)
            ? player
            : null;

    /// <remarks>Services send the token in different forms: after "Bearer", "Basic" or nothing, plain or in Base64.</remarks>
    private static string? FindPass(string login)
    {
        var text = login[(login.IndexOf(' ', StringComparison.Ordinal) + 1)..].Trim();
        if (PlayerPass.FindPlayerId(text) != null)
            return text;

        var bytes = new byte[text.Length];
        return Convert.TryFromBase64String(text, bytes, out var count) ? Encoding.UTF8.GetString(bytes, 0, count) : null;
    }
}
