using System.Text;

namespace Game.LiveOps.Pages;

/// <summary>Loads a page and its files. The page may only refer to files in its own folder, and to HTTPS addresses.</summary>
/// <param name="address">The page's file or web address.</param>
/// <param name="origin">The address from which a stored page was downloaded, or
/// a folder to use instead of the page's own; null if there is none.</param>
public sealed partial class PageSource(string address, Uri? origin = null)
{
    [Dependency] private static partial PageMemory Memory { get; }

    private const int SecondsToAnswer = 10;

    private readonly Uri? _page = Uri.TryCreate(address, UriKind.Absolute, out var page) ? page : null;

    private Uri? Base => origin is { IsFile: true } ? origin : _page;

    /// <summary>Loads the page; null if that fails or the page is too large.</summary>
    public async Task<string?> ReadPage()
    {
        var file = _page == null ? null : await Read(_page, HtmlParser.MostCharacters);
        return file == null ? null : Encoding.UTF8.GetString(file.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? file.AsSpan(3) : file);
    }

    /// <summary>Loads a picture by its name in the page; null if that fails.</summary>
    public Task<byte[]?> ReadPicture(string name) =>
        Find(name) is { } file ? Read(file, PagePictures.MostBytesOfFile) : Task.FromResult<byte[]?>(null);

    /// <summary>The address of a file that the page refers to; null if the page may not access it.</summary>
    public Uri? Find(string name) =>
        Base is { } place && Uri.TryCreate(place, name, out var file) && (file.IsFile ? IsBeside(file) : MayAsk(file)) ? file : null;

    /// <summary>True if the address is the page itself or an anchor in it.</summary>
    public bool IsAt(string other) => Uri.TryCreate(other, UriKind.Absolute, out var file) && file == _page;

    /// <summary>True if the file is in the page's own folder.</summary>
    public bool IsBeside(Uri file)
    {
        if (Base is not { } place || !new Uri(place, ".").IsBaseOf(file) || file.AbsolutePath.Contains("%00"))
            return false;

        // Escaped slashes ("%2F") only take effect when the address is converted to a path.
        return !file.IsFile || Path.GetFullPath(file.LocalPath).StartsWith(Path.GetFullPath(new Uri(place, ".").LocalPath), StringComparison.Ordinal);
    }

    /// <summary>True if the page may load a web address. Only pages from a server on this machine may access other servers on it.</summary>
    public bool MayAsk(Uri file) =>
        file.IsLoopback ? (origin ?? _page) is { IsFile: false, IsLoopback: true } && file.Scheme is "http" or "https" : file.Scheme == Uri.UriSchemeHttps;

    private async Task<byte[]?> Read(Uri file, int mostBytes)
    {
        if (file.IsFile)
            return await Task.Run(() => ReadFile(file.LocalPath, mostBytes));

        return await Memory.Read(new WebRequest(HttpMethod.Get, file.AbsoluteUri) { TimeoutSeconds = SecondsToAnswer, MostBytes = mostBytes, Allows = MayAsk });
    }

    private static byte[]? ReadFile(string path, int mostBytes)
    {
        try
        {
            return new FileInfo(path) is { Exists: true } file && file.Length <= mostBytes ? File.ReadAllBytes(path) : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
