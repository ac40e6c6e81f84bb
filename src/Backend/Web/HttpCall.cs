using System.Text;
using Backend.Bans;
using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Web;

/// <summary>One HTTP request, of which nothing need be true.</summary>
internal sealed class HttpCall
{
    private static readonly JsonParser Parser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    public required string Method { get; init; }

    /// <summary>The address without its host and query, and without escapes.</summary>
    public required string Path { get; init; }

    /// <summary>What the address has beyond that of the route.</summary>
    public string Rest { get; set; } = "";

    public required IReadOnlyDictionary<string, string> Query { get; init; }

    /// <summary>Found in any spelling.</summary>
    public required IReadOnlyDictionary<string, string> Headers { get; init; }

    /// <summary>Nobody on the way can read what is said.</summary>
    public required bool IsPrivate { get; init; }

    /// <summary>The client asks for nothing more.</summary>
    public required bool IsLast { get; init; }

    public byte[] Body { get; set; } = [];

    /// <summary>Reads a body of JSON; unknown fields are skipped.</summary>
    /// <exception cref="RequestException">It is no such message.</exception>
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

    /// <summary>The player whose <see cref="PlayerPass"/> for this purpose the request carries; none when it carries no such pass, others can read it on its way, or the player is banned.</summary>
    public Participant? FindPlayer(Transaction transaction, string purpose) =>
        IsPrivate && Headers.GetValueOrDefault("Authorization") is { } login && FindPass(login) is { } pass
        && PlayerPass.FindPlayerId(pass) is { } id && transaction.Find(id) is { } player && PlayerPass.IsValid(pass, player.TokenHash, id, purpose)
        && !ModerationRules.IsBanned(player.Account, transaction.Now)
            ? player
            : null;

    /// <remarks>Services disagree on the form of a token: behind "Bearer" or "Basic" or nothing, as it is or in Base64.</remarks>
    private static string? FindPass(string login)
    {
        var text = login[(login.IndexOf(' ', StringComparison.Ordinal) + 1)..].Trim();
        if (PlayerPass.FindPlayerId(text) != null)
            return text;

        var bytes = new byte[text.Length];
        return Convert.TryFromBase64String(text, bytes, out var count) ? Encoding.UTF8.GetString(bytes, 0, count) : null;
    }
}
