/*
 * Turns the head of an HTTP request into an HttpCall, and an HttpAnswer into the head of a
 * response. HttpConnection cuts the text off before the blank line, calls Read, then FindLength to
 * learn how many bytes of body follow, and finally Write. An HttpRefusal from either of the first
 * two makes it answer with that status and close the connection, because the start of the next
 * request is then unknown.
 */
using System.Buffers;
using System.Globalization;
using System.Net;
using System.Text;

namespace Backend.Web;

/// <summary>Refuses a malformed request, after which the connection has to be closed.</summary>
internal sealed class HttpRefusal(int status, string reason) : Exception(reason)
{
    public int Status => status;
}

/// <summary>Parses and writes HTTP headers.</summary>
/// <remarks>Parsing is strict. Where servers disagree on the end of a request, another request can be hidden inside it (request smuggling).</remarks>
internal static class HttpHead
{
    private const string Length = "Content-Length";

    /// <summary>
    /// Carriage returns and line feeds belong to the set, so one that is left after splitting at
    /// "\r\n" is found.
    /// </summary>
    private static readonly SearchValues<char> ControlCharacters = SearchValues.Create([.. Enumerable.Range(0, ' ').Select(static code => (char)code).Where(static letter => letter != '\t'), '\x7f']);

    /// <exception cref="HttpRefusal">The text is not a valid HTTP/1 header.</exception>
    public static HttpCall Read(string text, bool isPrivate)
    {
        // Single line feeds are refused below, since some proxies take them for the end of a line.
        var lines = text.Split("\r\n");
        if (lines.Any(static line => line.AsSpan().ContainsAny(ControlCharacters)))
            throw new HttpRefusal(400, "The head is damaged.");

        if (lines[0].Split(' ') is not [var method, ['/', ..] target, var version] || version is not ("HTTP/1.1" or "HTTP/1.0"))
            throw new HttpRefusal(400, "This is no request.");

        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var line in lines.AsSpan(1))
        {
            var colon = line.IndexOf(':', StringComparison.Ordinal);
            var name = line[..Math.Max(colon, 0)];
            // A line without a colon yields an empty name and is refused, as is "Host : x" for its
            // space. A second Content-Length is refused even if it is equal; of other repeated
            // headers the first value stays.
            if (name.Length == 0 || name.AsSpan().ContainsAny(' ', '\t') || (!headers.TryAdd(name, line[(colon + 1)..].Trim()) && name.Equals(Length, StringComparison.OrdinalIgnoreCase)))
                throw new HttpRefusal(400, "A header is damaged.");
        }

        if (headers.ContainsKey("Transfer-Encoding"))
            throw new HttpRefusal(411, "The length of a body has to stand before it.");

        // Splitting comes before unescaping, so "/a%3Fb?c=1" has the path "/a?b" and the query
        // "c=1".
        var parts = target.Split('?', 2);
        return new HttpCall
        {
            Method = method,
            Path = Uri.UnescapeDataString(parts[0]),
            Query = ReadQuery(parts.ElementAtOrDefault(1) ?? ""),
            Headers = headers,
            IsPrivate = isPrivate,
            IsLast = version != "HTTP/1.1" || headers.GetValueOrDefault("Connection")?.Contains("close", StringComparison.OrdinalIgnoreCase) == true,
        };
    }

    /// <exception cref="HttpRefusal">The length of the body is invalid.</exception>
    public static int FindLength(HttpCall call)
    {
        if (!call.Headers.TryGetValue(Length, out var text))
            return 0;

        // All is true for an empty text, hence the separate test.
        if (text.Length == 0 || !text.All(char.IsAsciiDigit))
            throw new HttpRefusal(400, "This is no length.");

        // Only digits are left here, so parsing fails only on overflow: "3000000000" becomes
        // 2147483647, for the caller to compare with its limit.
        return int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var length) ? length : int.MaxValue;
    }

    public static byte[] Write(HttpAnswer answer, string? tag, bool isLast)
    {
        var head = new StringBuilder($"HTTP/1.1 {answer.Status} {(HttpStatusCode)answer.Status}\r\n");
        if (answer.Status != 304)
            head.Append($"Content-Type: {answer.Type}\r\n{Length}: {answer.Body.Length}\r\nX-Content-Type-Options: nosniff\r\n");

        // With no-cache a client may keep the body but has to ask again with the tag, which can
        // bring a 304.
        if (tag != null)
            head.Append($"ETag: {tag}\r\nCache-Control: no-cache\r\n");

        return Encoding.ASCII.GetBytes(head.Append(isLast ? "Connection: close\r\n\r\n" : "\r\n").ToString());
    }

    private static Dictionary<string, string> ReadQuery(string text)
    {
        var query = new Dictionary<string, string>();
        foreach (var part in text.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var pair = part.Split('=', 2);
            var (name, value) = (Unescape(pair[0]), Unescape(pair.ElementAtOrDefault(1) ?? ""));
            // Repeated names are joined: "a=1&a=2" gives "1,2".
            query[name] = query.TryGetValue(name, out var before) ? $"{before},{value}" : value;
        }

        return query;
    }

    /// <summary>
    /// The plus signs go first, or an escaped one would be lost: "a+b%2Bc" gives "a b+c".
    /// </summary>
    private static string Unescape(string text) => Uri.UnescapeDataString(text.Replace('+', ' '));
}
