using System.Text;

namespace Game.LiveOps.Pages;

/// <summary>Where a page came from: it may name what lies beside it, and what comes over a connection nobody can listen to.</summary>
/// <param name="address">A file, or an address on the web.</param>
/// <param name="origin">Where a page that is kept as a file was fetched from, or the folder that it belongs to in place of its own.</param>
public sealed partial class PageSource(string address, Uri? origin = null)
{
    [Dependency] private static partial PageMemory Memory { get; }

    private const int SecondsToAnswer = 10;

    private readonly Uri? _page = Uri.TryCreate(address, UriKind.Absolute, out var page) ? page : null;

    private Uri? Base => origin is { IsFile: true } ? origin : _page;

    /// <summary>The page itself; none if it cannot be had, or is larger than pages may be.</summary>
    public async Task<string?> ReadPage()
    {
        var file = _page == null ? null : await Read(_page, HtmlParser.MostCharacters);
        return file == null ? null : Encoding.UTF8.GetString(file.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? file.AsSpan(3) : file);
    }

    /// <summary>A picture's file by the name that the page has for it; none if it cannot be had.</summary>
    public Task<byte[]?> ReadPicture(string name) =>
        Find(name) is { } file ? Read(file, PagePictures.MostBytesOfFile) : Task.FromResult<byte[]?>(null);

    /// <summary>The address of something that the page names; none if it is not for this page.</summary>
    public Uri? Find(string name) =>
        Base is { } place && Uri.TryCreate(place, name, out var file) && (file.IsFile ? IsBeside(file) : MayAsk(file)) ? file : null;

    /// <summary>Whether an address is that of the page itself, or of a place on it.</summary>
    public bool IsAt(string other) => Uri.TryCreate(other, UriKind.Absolute, out var file) && file == _page;

    /// <summary>Whether something lies in the page's own folder.</summary>
    public bool IsBeside(Uri file)
    {
        if (Base is not { } place || !new Uri(place, ".").IsBaseOf(file) || file.AbsolutePath.Contains("%00"))
            return false;

        // Escaped slashes lead elsewhere only once a path is made of them.
        return !file.IsFile || Path.GetFullPath(file.LocalPath).StartsWith(Path.GetFullPath(new Uri(place, ".").LocalPath), StringComparison.Ordinal);
    }

    /// <summary>Whether the page may name an address of the web. What listens on this machine only is there for the pages that came from it.</summary>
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
