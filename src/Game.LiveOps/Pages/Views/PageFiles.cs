using System.Security.Cryptography;
using System.Text;

namespace Game.LiveOps.Pages;

/// <summary>Loads the pictures and the video of a page. Can store pictures from the web in the page's folder.</summary>
/// <param name="folder">The page's folder.</param>
internal sealed class PageFiles(PageSource source, string folder, bool keeps)
{
    private const int MostPictures = 20;
    private const int SecondsForFilm = 60;

    /// <summary>Loads the files of all pictures in parallel.</summary>
    /// <exception cref="IOException">A picture cannot be loaded.</exception>
    public Task Fetch(IEnumerable<ImageConfig> pictures)
    {
        var files = pictures.GroupBy(static picture => picture.Location ?? "").ToArray();
        return files.Length <= MostPictures ? Task.WhenAll(files.Select(Fetch)) : throw new IOException($"The page has more than {MostPictures} pictures.");
    }

    /// <summary>The path of a video: a file of the page itself, or a downloaded one; null if it cannot be loaded.</summary>
    /// <param name="target">The path for a downloaded file.</param>
    public async Task<string?> FetchFilm(string location, string target, int mostBytes)
    {
        if (source.Find(location) is not { } address)
            return null;

        if (address.IsFile)
            return File.Exists(address.LocalPath) ? address.LocalPath : null;

        var answer = await new WebRequest(HttpMethod.Get, address.AbsoluteUri) { TimeoutSeconds = SecondsForFilm, MostBytes = mostBytes, Allows = source.MayAsk, TargetFile = target }.Send();
        return answer.Result == WebResult.Success ? target : null;
    }

    private async Task Fetch(IGrouping<string, ImageConfig> pictures)
    {
        var copy = keeps && source.Find(pictures.Key) is { IsFile: false } address ? FindCopy(address) : null;
        var isKept = File.Exists(copy);
        var file = (pictures.Key.Length == 0 ? null : await source.ReadPicture(isKept ? Path.GetFileName(copy)! : pictures.Key))
            ?? throw new IOException($"The picture \"{pictures.Key}\" cannot be had.");
        if (copy != null && !isKept)
            await Task.Run(() => AtomicFile.Write(copy, stream => stream.Write(file)));

        foreach (var picture in pictures)
            picture.Data = file;
    }

    private string FindCopy(Uri address) =>
        Path.Combine(folder, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(address.AbsoluteUri)))[..24]);
}
