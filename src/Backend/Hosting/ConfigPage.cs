using System.Text;

namespace Backend.Hosting;

/// <summary>Answers one request by HTTP for a game configuration: GET /config/HASH.</summary>
internal static class ConfigPage
{
    public const string Path = "/config/";

    /// <summary>What requests begin with, in contrast to encrypted connections.</summary>
    public const byte FirstByte = (byte)'G';

    private const int LongestRequest = 4096;

    public static async Task Answer(Stream stream, AccountServer server, CancellationToken cancellation)
    {
        var words = (await ReadHead(stream, cancellation).ConfigureAwait(false)).Split(' ', 3);
        var text = words is ["GET", var address, _] && address.StartsWith(Path, StringComparison.Ordinal)
            ? await server.FindConfig(address[Path.Length..]).ConfigureAwait(false)
            : null;
        var body = Encoding.UTF8.GetBytes(text ?? "");
        var head = $"HTTP/1.1 {(text == null ? "404 Not Found" : "200 OK")}\r\nContent-Type: application/json\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(head), cancellation).ConfigureAwait(false);
        await stream.WriteAsync(body, cancellation).ConfigureAwait(false);
    }

    private static async Task<string> ReadHead(Stream stream, CancellationToken cancellation)
    {
        var (bytes, length) = (new byte[LongestRequest], 0);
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
