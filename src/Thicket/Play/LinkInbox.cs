using System.IO.Pipes;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Thicket.Play;

/// <summary>Takes the links that the player opens while he plays, and hears when he starts the game again. A second game would only throw him out of his account.</summary>
internal sealed class LinkInbox : IDisposable
{
    /// <summary>What who starts the game again delivers. The one that is open takes it if it keeps his account itself: two would overwrite each other's.</summary>
    public const string Again = "thicket:///";

    private const string Taken = "taken";
    private const int NameBytes = 8;

    private static readonly TimeSpan LongestSearch = TimeSpan.FromMilliseconds(200);

    /// <summary>Nearly always there is no other game, and the player waits for this one.</summary>
    private static readonly TimeSpan ShortestSearch = TimeSpan.FromMilliseconds(1);

    /// <summary>A game that is loading looks up only between two frames.</summary>
    private static readonly TimeSpan LongestTalk = TimeSpan.FromSeconds(10);

    private readonly CancellationTokenSource _end = new();
    private readonly RoleOptions _options;
    private readonly Func<string, CancellationToken, Task<bool>> _follow;

    /// <param name="folder">That of the player's settings.</param>
    /// <param name="options">Say on which server he is. Links to others are not for him.</param>
    /// <param name="follow">Hears of each link, on any thread, and says whether it was of use while somebody waited for that.</param>
    public LinkInbox(string folder, RoleOptions options, Func<string, CancellationToken, Task<bool>> follow)
    {
        (_options, _follow) = (options, follow);
        Task.Run(() => Listen(NameOf(folder))).Forget();
    }

    /// <summary>Hands a link, or <see cref="Again"/>, to the game that the player has open.</summary>
    /// <returns>False when there is none that can follow it.</returns>
    public static async Task<bool> Deliver(string folder, string link)
    {
        try
        {
            await using var pipe = new NamedPipeClientStream(".", NameOf(folder), PipeDirection.InOut, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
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

    /// <summary>Players with several settings can have several games.</summary>
    private static string NameOf(string folder) => $"thicket-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Path.GetFullPath(folder))).AsSpan(0, NameBytes))}";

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
            await using var pipe = new NamedPipeServerStream(name, PipeDirection.InOut, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            while (true)
            {
                await pipe.WaitForConnectionAsync(_end.Token).ConfigureAwait(false);
                try
                {
                    await Answer(pipe).ConfigureAwait(false);
                }
                catch (Exception exception) when (exception is IOException or OperationCanceledException)
                {
                    // Whoever asks and leaves opens a game of his own.
                }

                pipe.Disconnect();
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or SocketException or OperationCanceledException)
        {
            // Another game with the same settings takes the links, this one is over, or there is no place for a pipe.
        }
    }

    private async Task Answer(Stream pipe)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
        limit.CancelAfter(LongestTalk);
        if (await Hear(pipe, limit.Token).ConfigureAwait(false) is not { } link)
            return;

        var isTaken = RoleOptions.ReadLink(link) is { } wanted && LeadsHere(link, wanted) && await _follow(link, limit.Token).ConfigureAwait(false);
        await Say(pipe, isTaken ? Taken : "", limit.Token).ConfigureAwait(false);

        // The other side leaves as soon as it has read that.
        await Hear(pipe, limit.Token).ConfigureAwait(false);
    }

    private bool LeadsHere(string link, RoleOptions wanted) =>
        link == Again ? _options.Host.Length == 0
        : wanted.Host.Length == 0 || (wanted.Port == _options.Port && wanted.Host.Equals(_options.Host, StringComparison.OrdinalIgnoreCase));
}
