using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Backend.Web;

/// <summary>Files that operators may edit while the server runs, such as pages, popups and rules. Changes apply at once.</summary>
/// <remarks>Thread-safe.</remarks>
/// <param name="folder">The folder with the files, which need not exist.</param>
/// <param name="findOriginal">Returns the game's own version of a file that the folder lacks.</param>
/// <param name="report">Called when a file cannot be read.</param>
public sealed partial class EditedFiles(string folder, Func<string, byte[]?> findOriginal, Action<string>? report = null)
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

    /// <summary>The precision of file times. A file that was read within this
    /// time after its last change may have changed once more unnoticed.</summary>
    private static readonly TimeSpan Exactness = TimeSpan.FromSeconds(2);

    private readonly string _folder = Path.GetFullPath(folder);

    /// <summary>Cache by name. All requests for an unchanged file share its bytes.</summary>
    /// <remarks>Where the disk ignores case, each spelling of a name finds the same file. They share one entry, so that nobody can fill the memory with them.</remarks>
    private readonly ConcurrentDictionary<string, KnownFile> _known = new(StringComparer.OrdinalIgnoreCase);

    private readonly ConcurrentDictionary<string, string[]> _folders = [];

    /// <summary>Files and folders that cannot be read and have been reported.</summary>
    private readonly ConcurrentDictionary<string, bool> _refused = [];

    /// <summary>The content of a file, which callers must not change; null if the file does not exist or its name leads out of the folder.</summary>
    /// <param name="name">Relative to the folder, with forward slashes.</param>
    public byte[]? Find(string name) => Read(name)?.Bytes;

    /// <summary>The text of a file without a byte order mark; null if the file does not exist.</summary>
    public string? FindText(string name) => Read(name) is { } file ? file.Text ??= ReadText(file.Bytes) : null;

    /// <summary>The names of the subfolders. While the folder cannot be read, the last known names.</summary>
    public IReadOnlyCollection<string> FindFolders(string name)
    {
        var (path, all) = (Path.Combine(_folder, name), Path.Combine(_folder, name, "*"));
        try
        {
            string[] folders = [.. Directory.EnumerateDirectories(path).Select(static folder => Path.GetFileName(folder)).Order(StringComparer.Ordinal)];
            _refused.TryRemove(all, out _);
            return _folders[name] = folders;
        }
        catch (DirectoryNotFoundException)
        {
            return [];
        }
        catch (UnauthorizedAccessException)
        {
            Complain(all);
            return _folders.GetValueOrDefault(name) ?? [];
        }
        catch (IOException)
        {
            return _folders.GetValueOrDefault(name) ?? [];
        }
    }

    /// <summary>The names of the files in a folder, relative to the root folder, which is "". Empty while the folder cannot be read.</summary>
    public IReadOnlyCollection<string> FindFiles(string name)
    {
        try
        {
            return [.. Directory.EnumerateFiles(Path.Combine(_folder, name)).Select(file => Path.Combine(name, Path.GetFileName(file)).Replace('\\', '/')).Order(StringComparer.Ordinal)];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    /// <summary>Serves a file of a type that clients can show. Other files, such as an editor's backups, are refused.</summary>
    internal HttpAnswer Answer(string name) =>
        Types.GetValueOrDefault(Path.GetExtension(name)) is { } type && Read(name) is { } file ? file.Answer ??= new HttpAnswer(200, type, file.Bytes).WithTag() : HttpAnswer.Refuse(404);

    /// <summary>Excludes hidden files and paths that lead out of the folder.</summary>
    [GeneratedRegex(@"^([\p{L}\p{N}_(\[-][\p{L}\p{N}_. ()\[\]-]*/)*[\p{L}\p{N}_(\[-][\p{L}\p{N}_. ()\[\]-]*\z")]
    private static partial Regex ProperName();

    private KnownFile? Read(string name)
    {
        if (!ProperName().IsMatch(name))
            return null;

        var path = Path.Combine(_folder, name);
        var similar = _known.GetValueOrDefault(name);
        var known = similar?.Name == name ? similar : null;
        try
        {
            var (now, changedAt) = (DateTime.UtcNow, FindChange(path));
            if (known?.Holds(changedAt, now) == true)
                return known;

            if ((changedAt == null ? findOriginal(name) : File.ReadAllBytes(path)) is not { } bytes)
                return null;

            if (changedAt != null && !_refused.IsEmpty)
                Forgive(path);

            return _known[name] = similar?.Bytes.AsSpan().SequenceEqual(bytes) == true ? similar with { Name = name, ChangedAt = changedAt, ReadAt = now } : new KnownFile(name, bytes, changedAt, now);
        }
        catch (UnauthorizedAccessException)
        {
            Complain(path);
            return known;
        }
        catch (IOException)
        {
            // An editor may be replacing the file at this moment.
            return known;
        }
    }

    /// <summary>When a file was last changed; null if it does not exist.</summary>
    /// <exception cref="UnauthorizedAccessException">A folder on the path cannot be read.</exception>
    private DateTime? FindChange(string path)
    {
        // Read the time first: File.Exists returns false for files in a folder that cannot be read, while the time throws.
        var file = new FileInfo(path);
        var changedAt = file.LastWriteTimeUtc;
        if (!file.Exists)
        {
            if (Directory.Exists(path))
                Complain(path, "is a folder, and has to be a file.");

            return null;
        }

        var target = File.ResolveLinkTarget(path, returnFinalTarget: true);
        if (target is { Exists: false })
            Complain(path, $"is a link to {file.LinkTarget}, where there is no file.");
        else if (!IsInside(path))
            Complain(path, $"lies elsewhere. Links have to stay within {_folder}, so put a copy of the file here.");
        else
            return target?.LastWriteTimeUtc ?? changedAt;

        return null;
    }

    /// <summary>Reports a problem with a path once, until the file can be read again.</summary>
    private void Complain(string path, string mistake)
    {
        if (_refused.TryAdd(path, true))
            report?.Invoke($"{path} {mistake}");
    }

    /// <summary>Reports the outermost folder that cannot be read, rather than each file in it.</summary>
    private void Complain(string path)
    {
        var refused = FoldersTo(path).FirstOrDefault(IsClosed, path);
        Complain(refused, $"cannot be read by {Environment.UserName}, for whom this program runs. What stood there before holds.");
    }

    private void Forgive(string path)
    {
        foreach (var part in FoldersTo(path).Append(path))
            _refused.TryRemove(part, out _);
    }

    /// <summary>The folders that contain a file, outermost first.</summary>
    private IEnumerable<string> FoldersTo(string path)
    {
        for (var end = _folder.Length; end >= 0; end = path.IndexOf('/', end + 1))
            yield return path[..end];
    }

    private static bool IsClosed(string folder)
    {
        try
        {
            _ = new FileInfo(Path.Combine(folder, "any")).LastWriteTimeUtc;
            return false;
        }
        catch (UnauthorizedAccessException)
        {
            return true;
        }
    }

    private static string ReadText(byte[] bytes)
    {
        using var reader = new StreamReader(new MemoryStream(bytes));
        return reader.ReadToEnd();
    }

    /// <summary>True if no link on the path leads out of the folder.</summary>
    private bool IsInside(string path)
    {
        for (var part = path; part.Length > _folder.Length; part = Path.GetDirectoryName(part)!)
        {
            if (File.ResolveLinkTarget(part, returnFinalTarget: true) is { } target && !target.FullName.StartsWith(_folder + Path.DirectorySeparatorChar, StringComparison.Ordinal))
                return false;
        }

        return true;
    }

    /// <summary>A file in the cache.</summary>
    /// <param name="ChangedAt">The file's last change when it was read; null for the game's own version.</param>
    private sealed record KnownFile(string Name, byte[] Bytes, DateTime? ChangedAt, DateTime ReadAt)
    {
        public HttpAnswer? Answer { get; set; }

        public string? Text { get; set; }

        /// <summary>True if the file cannot have changed since it was read.</summary>
        public bool Holds(DateTime? changedAt, DateTime now) => changedAt == ChangedAt && (changedAt is { } change ? ReadAt - change > Exactness : now - ReadAt < Exactness);
    }
}

/// <summary>Serves <see cref="EditedFiles"/> by HTTP.</summary>
internal sealed class FilePage(Hosting.World world) : IHttpHandler
{
    [HttpRoute("GET", "/files/")]
    public async Task<HttpAnswer> Read(HttpCall call) => world.Options.Files?.Answer(call.Rest) ?? HttpAnswer.Refuse(404);
}
