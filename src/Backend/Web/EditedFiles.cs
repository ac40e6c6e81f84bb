using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Backend.Web;

/// <summary>Files that whoever runs the server edits while it runs: pages, popups, rules. A change counts at once.</summary>
/// <remarks>Any thread may ask.</remarks>
/// <param name="folder">Where they lie; it need not be there.</param>
/// <param name="findOriginal">Finds a file that comes with the game, for those that nobody has replaced.</param>
/// <param name="report">Hears of files that are not for this program to read.</param>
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

    /// <summary>File systems date changes this exactly. Whoever reads a file sooner after its last change may miss another one.</summary>
    private static readonly TimeSpan Exactness = TimeSpan.FromSeconds(2);

    private readonly string _folder = Path.GetFullPath(folder);

    /// <summary>All who ask for a file that has not changed share it, however many there are and however long they take to load it.</summary>
    private readonly ConcurrentDictionary<string, KnownFile> _known = [];

    private readonly ConcurrentDictionary<string, string[]> _folders = [];

    /// <summary>The files and folders of which it is told that they cannot be read.</summary>
    private readonly ConcurrentDictionary<string, bool> _refused = [];

    /// <summary>What a file holds, which nobody may change; none when there is no such file, or its name leads elsewhere.</summary>
    /// <param name="name">Relative to the folder, with forward slashes.</param>
    public byte[]? Find(string name) => Read(name)?.Bytes;

    /// <summary>The text of a file, without what some editors put before it (byte order mark); none when there is no such file.</summary>
    public string? FindText(string name) => Read(name) is { } file ? file.Text ??= ReadText(file.Bytes) : null;

    /// <summary>The names of the folders in one; those that were there before while nobody lets this program look.</summary>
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

    /// <summary>The names of the files in a folder, which is empty for the outermost; none while nobody can look.</summary>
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

    /// <summary>Answers with a file, if it is of a kind that programs can show; what editors leave beside it is not.</summary>
    internal HttpAnswer Answer(string name) =>
        Types.GetValueOrDefault(Path.GetExtension(name)) is { } type && Read(name) is { } file ? file.Answer ??= new HttpAnswer(200, type, file.Bytes).WithTag() : HttpAnswer.Refuse(404);

    /// <summary>Hidden files stay hidden, and so does what lies above the folder.</summary>
    [GeneratedRegex(@"^([\p{L}\p{N}_(\[-][\p{L}\p{N}_. ()\[\]-]*/)*[\p{L}\p{N}_(\[-][\p{L}\p{N}_. ()\[\]-]*\z")]
    private static partial Regex ProperName();

    private KnownFile? Read(string name)
    {
        if (!ProperName().IsMatch(name))
            return null;

        var path = Path.Combine(_folder, name);
        var known = _known.GetValueOrDefault(name);
        try
        {
            var (now, changedAt) = (DateTime.UtcNow, FindChange(path));
            if (known?.Holds(changedAt, now) == true)
                return known;

            if ((changedAt == null ? findOriginal(name) : File.ReadAllBytes(path)) is not { } bytes)
                return null;

            if (changedAt != null && !_refused.IsEmpty)
                Forgive(path);

            return _known[name] = known?.Bytes.AsSpan().SequenceEqual(bytes) == true ? known with { ChangedAt = changedAt, ReadAt = now } : new KnownFile(bytes, changedAt, now);
        }
        catch (UnauthorizedAccessException)
        {
            Complain(path);
            return known;
        }
        catch (IOException)
        {
            // An editor may be about to replace it.
            return known;
        }
    }

    /// <summary>When a file was last changed; none when there is none.</summary>
    /// <exception cref="UnauthorizedAccessException">Nobody lets this program look.</exception>
    private DateTime? FindChange(string path)
    {
        // Asked whether it is there, the system says no for whatever lies in a closed folder.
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

    /// <summary>Tells once what is wrong with a path, until it can be read.</summary>
    private void Complain(string path, string mistake)
    {
        if (_refused.TryAdd(path, true))
            report?.Invoke($"{path} {mistake}");
    }

    /// <summary>Tells of a closed folder once, however many files lie in it.</summary>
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

    /// <summary>The folders around a file, from the outermost on.</summary>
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

    /// <summary>A file as it was read.</summary>
    /// <param name="ChangedAt">When it had last changed; unknown of those that come with the game.</param>
    private sealed record KnownFile(byte[] Bytes, DateTime? ChangedAt, DateTime ReadAt)
    {
        public HttpAnswer? Answer { get; set; }

        public string? Text { get; set; }

        /// <summary>Whether it is still the same.</summary>
        public bool Holds(DateTime? changedAt, DateTime now) => changedAt == ChangedAt && (changedAt is { } change ? ReadAt - change > Exactness : now - ReadAt < Exactness);
    }
}

/// <summary>Brings <see cref="EditedFiles"/> by name.</summary>
internal sealed class FilePage(Hosting.World world) : IHttpHandler
{
    [HttpRoute("GET", "/files/")]
    public async Task<HttpAnswer> Read(HttpCall call) => world.Options.Files?.Answer(call.Rest) ?? HttpAnswer.Refuse(404);
}
