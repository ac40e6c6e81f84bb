using System.Security.Cryptography;
using System.Text;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Web;

/// <summary>The answer to an HTTP request.</summary>
/// <param name="Body">The content, of the MIME type <paramref name="Type"/>.</param>
internal sealed record HttpAnswer(int Status, string Type, ReadOnlyMemory<byte> Body)
{
    public const string Json = "application/json";

    private const int TagBytes = 16;
    private const string PlainText = "text/plain; charset=utf-8";

    /// <summary>The ETag of the body, if it was computed in advance.</summary>
    public string? Tag { get; private init; }

    /// <summary>Computes the ETag in advance, for cached answers.</summary>
    public HttpAnswer WithTag() => this with { Tag = MakeTag() };

    public string MakeTag() => $"\"{Convert.ToHexString(SHA256.HashData(Body.Span).AsSpan(0, TagBytes))}\"";

    public static HttpAnswer Of(IMessage message) => Of(JsonFormatter.Default.Format(message), Json);

    public static HttpAnswer Of(string text, string type = PlainText) => new(200, type, Encoding.UTF8.GetBytes(text));

    public static HttpAnswer Refuse(int status, string reason = "") => new(status, PlainText, Encoding.UTF8.GetBytes(reason));

    /// <summary>Uses the HTTP status at the end of the refusal's code, if there is one.</summary>
    public static HttpAnswer Refuse(RequestException refusal) =>
        Refuse(int.TryParse(refusal.Code.Split('-')[^1], out var status) && status is >= 400 and <= 599 ? status : 400, refusal.Message);
}
