/*
 * Serves one plain HTTP request on a stream that the caller supplies. Answer reads the head, Find
 * picks the source by the prefix of the address, and the result goes back as JSON, or as a 404
 * with an empty body. The head announces that the connection closes, but closing the stream is
 * left to the caller.
 */
using System.Text;
using Backend.Clans;

namespace Backend.Hosting;

/// <summary>Answers one request by HTTP: GET /config/HASH for a game configuration, GET /history/TOPIC for the last messages of a chat.</summary>
internal static class WebPage
{
    /// <summary>What requests begin with, in contrast to encrypted connections.</summary>
    public const byte FirstByte = (byte)'G';

    private const string Config = "/config/";
    private const string History = "/history/";
    private const string Pass = "Authorization: Bearer ";
    private const int LongestRequest = 4096;

    public static async Task Answer(Stream stream, AccountServer server, CancellationToken cancellation)
    {
        var lines = (await ReadHead(stream, cancellation).ConfigureAwait(false)).Split("\r\n");
        // The request line must split into exactly three parts: "GET /config/ab HTTP/1.1" gives
        // "/config/ab". Another method or an extra space gives null, and so a 404.
        var text = lines[0].Split(' ') is ["GET", var address, _] ? await Find(server, address, lines).ConfigureAwait(false) : null;
        // Encoded before the head is built, because Content-Length counts bytes, not characters:
        // "é" counts as 2.
        var body = Encoding.UTF8.GetBytes(text ?? "");
        var head = $"HTTP/1.1 {(text == null ? "404 Not Found" : "200 OK")}\r\nContent-Type: application/json\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(head), cancellation).ConfigureAwait(false);
        await stream.WriteAsync(body, cancellation).ConfigureAwait(false);
    }

    private static Task<string?> Find(AccountServer server, string address, string[] lines)
    {
        if (address.StartsWith(Config, StringComparison.Ordinal))
            return server.FindConfig(address[Config.Length..]);

        if (!address.StartsWith(History, StringComparison.Ordinal))
            return Task.FromResult<string?>(null);

        // Letter case is ignored only in the prefix. Without such a header the pass is empty, not
        // null.
        var pass = lines.FirstOrDefault(static line => line.StartsWith(Pass, StringComparison.OrdinalIgnoreCase))?[Pass.Length..] ?? "";
        return server.Do(transaction => ChatHistory.Find(transaction, address[History.Length..], pass));
    }

    private static async Task<string> ReadHead(Stream stream, CancellationToken cancellation)
    {
        var (bytes, length) = (new byte[LongestRequest], 0);
        // Searches everything read so far, since the blank line may be split between two reads. A
        // full buffer or the end of the stream also ends the loop, and the text so far is
        // returned.
        while (length < bytes.Length && bytes.AsSpan(0, length).IndexOf("\r\n\r\n"u8) < 0)
        {
            var count = await stream.ReadAsync(bytes.AsMemory(length), cancellation).ConfigureAwait(false);
            if (count == 0)
                break;

            length += count;
        }

        return Encoding.ASCII.GetString(bytes, 0, length);
    }
}
