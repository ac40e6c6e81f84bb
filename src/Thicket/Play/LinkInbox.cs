using System.IO.Pipes;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Thicket.Play;

/// <summary>Receives the links that the player opens while the game runs, and the calls of a second game that is started meanwhile.</summary>
/// <remarks>A second game would only log the player out of the first one.</remarks>
internal sealed class LinkInbox : IDisposable
{
    /// <summary>
    /// Sent by a second game that starts. The open game accepts it if it hosts the accounts, because two games would overwrite each other's accounts.
    /// </summary>
    public const string Again = "thicket:///";

    private const string Taken = "taken";
    private const int NameBytes = 8;

    /// <summary>Number of senders that are served at the same time. A sender that finds the inbox busy would open a second game.</summary>
    private const int Senders = 4;

    private static readonly TimeSpan LongestSearch = TimeSpan.FromMilliseconds(200);

    /// <summary>Short, because there is hardly ever another game and the player waits for this one.</summary>
    private static readonly TimeSpan ShortestSearch = TimeSpan.FromMilliseconds(1);

    /// <summary>Long, because a loading game handles messages only between two frames.</summary>
    private static readonly TimeSpan LongestTalk = TimeSpan.FromSeconds(10);

    private readonly CancellationTokenSource _end = new();
    private readonly Func<string, CancellationToken, Task<bool>> _follow;

    /// <param name="folder">The folder of the player's settings.</param>
    /// <param name="options">Name the server on which the player is. Links to other servers do not arrive here.</param>
    /// <param name="follow">Called with each link, on any thread. Returns whether the game followed the link before the sender gave up.</param>
    public LinkInbox(string folder, RoleOptions options, Func<string, CancellationToken, Task<bool>> follow)
    {
        _follow = follow;
        var name = NameOf(folder, options);
        for (var i = 0; i < Senders; i++)
            Task.Run(() => Listen(name)).Forget();
    }

    /// <summary>Sends a link, or <see cref="Again"/>, to the game that the player has open.</summary>
    /// <returns>False if no game accepts it.</returns>
    public static async Task<bool> Deliver(string folder, string link)
    {
        if (RoleOptions.ReadLink(link) is not { } wanted)
            return false;

        try
        {
            await using var pipe = new NamedPipeClientStream(".", NameOf(folder, wanted), PipeDirection.InOut, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            await pipe.ConnectAsync(link == Again ? ShortestSearch : LongestSearch, CancellationToken.None).ConfigureAwait(false);
            using var limit = new CancellationTokenSource(LongestTalk);
            await Say(pipe, link, limit.Token).ConfigureAwait(false);
            return await Hear(pipe, limit.Token).ConfigureAwait(false) == Taken;
        }
        catch (Exception exception) when (exception is IOException or TimeoutException or UnauthorizedAccessException or OperationCanceledException)
        {
            return false;
        }
    }

    public void Dispose() => _end.Cancel();

    /// <summary>Includes the folder and the server, because a player can have a game open for each of them.</summary>
    private static string NameOf(string folder, RoleOptions options)
    {
        // The port says only where a remote server is.
        var server = options.Host.Length > 0 ? $"{options.Host.ToLowerInvariant()}:{options.Port}" : "";
        var place = $"{Path.GetFullPath(folder)}\n{server}";
        return $"thicket-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(place)).AsSpan(0, NameBytes))}";
    }

    private static ValueTask Say(Stream pipe, string line, CancellationToken limit) => pipe.WriteAsync(Encoding.UTF8.GetBytes(line + "\n"), limit);

    private static async Task<string?> Hear(Stream pipe, CancellationToken limit)
    {
        using var reader = new StreamReader(pipe, leaveOpen: true);
        return await reader.ReadLineAsync(limit).ConfigureAwait(false);
    }

    private async Task Listen(string name)
    {
        try
        {
            await using var pipe = new NamedPipeServerStream(name, PipeDirection.InOut, Senders, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            while (true)
            {
                await pipe.WaitForConnectionAsync(_end.Token).ConfigureAwait(false);
                try
                {
                    await Answer(pipe).ConfigureAwait(false);
                }
                catch (Exception exception) when (exception is IOException or OperationCanceledException)
                {
                    // The sender gave up, and opens a game of its own.
                }

                pipe.Disconnect();
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or SocketException or OperationCanceledException)
        {
            // Another game with the same settings has the pipe, this game ends, or the system allows no pipe.
        }
    }

    private async Task Answer(Stream pipe)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
        limit.CancelAfter(LongestTalk);
        if (await Hear(pipe, limit.Token).ConfigureAwait(false) is not { } link)
            return;

        var isTaken = await _follow(link, limit.Token).ConfigureAwait(false);
        await Say(pipe, isTaken ? Taken : "", limit.Token).ConfigureAwait(false);

        // Waits until the sender has read the response and closed the pipe.
        await Hear(pipe, limit.Token).ConfigureAwait(false);
    }
}
