using System.Text.RegularExpressions;

namespace Backend.Web;

/// <summary>Files that whoever runs the server edits while it runs: pages, popups, rules. Each is read when it is asked for, so that a change counts at once.</summary>
/// <remarks>Any thread may ask.</remarks>
/// <param name="folder">Where they lie; it need not be there.</param>
/// <param name="findOriginal">Finds a file that comes with the game, for those that nobody has replaced.</param>
public sealed partial class EditedFiles(string folder, Func<string, byte[]?> findOriginal)
{
    private static readonly Dictionary<string, string> Types = new(StringComparer.OrdinalIgnoreCase)
    {
        [".json"] = HttpAnswer.Json,
        [".html"] = "text/html; charset=utf-8",
        [".css"] = "text/css; charset=utf-8",
        [".js"] = "text/javascript; charset=utf-8",
        [".txt"] = "text/plain; charset=utf-8",
        [".csv"] = "text/csv; charset=utf-8",
        [".xml"] = "application/xml",
        [".svg"] = "image/svg+xml",
        [".png"] = "image/png",
        [".jpg"] = "image/jpeg",
        [".jpeg"] = "image/jpeg",
        [".webp"] = "image/webp",
        [".gif"] = "image/gif",
        [".mp4"] = "video/mp4",
        [".webm"] = "video/webm",
    };

    private readonly string _folder = Path.GetFullPath(folder);

    /// <summary>What a file holds; none when there is no such file, or its name leads elsewhere.</summary>
    /// <param name="name">Relative to the folder, with forward slashes.</param>
    public byte[]? Find(string name)
    {
        if (!ProperName().IsMatch(name))
            return null;

        var path = Path.Combine(_folder, name);
        try
        {
            return File.Exists(path) && IsInside(path) ? File.ReadAllBytes(path) : findOriginal(name);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // An editor may be about to replace it.
            return null;
        }
    }

    /// <summary>The text of a file, without what some editors put before it (byte order mark); none when there is no such file.</summary>
    public string? FindText(string name)
    {
        if (Find(name) is not { } bytes)
            return null;

        using var reader = new StreamReader(new MemoryStream(bytes));
        return reader.ReadToEnd();
    }

    /// <summary>Answers with a file, if it is of a kind that programs can show; what editors leave beside it is not.</summary>
    internal HttpAnswer Answer(string name) =>
        Types.GetValueOrDefault(Path.GetExtension(name)) is { } type && Find(name) is { } bytes ? new HttpAnswer(200, type, bytes) : HttpAnswer.Refuse(404);

    /// <summary>Hidden files stay hidden, and so does what lies above the folder.</summary>
    [GeneratedRegex(@"^([\p{L}\p{N}_(\[-][\p{L}\p{N}_. ()\[\]-]*/)*[\p{L}\p{N}_(\[-][\p{L}\p{N}_. ()\[\]-]*\z")]
    private static partial Regex ProperName();

    /// <summary>Links may lead anywhere in the folder, and nowhere else.</summary>
    private bool IsInside(string path)
    {
        for (var part = path; part.Length > _folder.Length; part = Path.GetDirectoryName(part)!)
        {
            if (File.ResolveLinkTarget(part, returnFinalTarget: true) is { } target && !target.FullName.StartsWith(_folder + Path.DirectorySeparatorChar, StringComparison.Ordinal))
                return false;
        }

        return true;
    }
}

/// <summary>Brings <see cref="EditedFiles"/> by name.</summary>
internal sealed class FilePage(Hosting.World world) : IHttpHandler
{
    [HttpRoute("GET", "/files/")]
    public async Task<HttpAnswer> Read(HttpCall call) => world.Options.Files?.Answer(call.Rest) ?? HttpAnswer.Refuse(404);
}
