using System.IO.Enumeration;
using System.Text.RegularExpressions;

namespace Thicket.Tests;

/// <summary>All files of the repository must be possible on Windows and macOS, which ignore the case of letters and forbid some names.</summary>
public sealed partial class FileNameTests
{
    /// <summary>The longest path in characters. Windows allows 259, but build output has longer paths than the source files.</summary>
    private const int LongestPath = 120;

    private static readonly string Repository = Path.GetDirectoryName(ContentFolder.Find("play"))!;

    [Fact]
    public void Every_file_can_be_kept_on_every_system()
    {
        var paths = new FileSystemEnumerable<string>(
            Repository, static (ref entry) => Path.GetRelativePath(Repository, entry.ToFullPath()), new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = 0 })
        {
            ShouldRecursePredicate = static (ref entry) => entry.FileName is not (".git" or "bin" or "obj" or "artifacts"),
        }.ToArray();
        Assert.Contains("play", paths);
        Assert.DoesNotContain(paths, static path => path.Length > LongestPath || Forbidden.IsMatch(Path.GetFileName(path)));
        Assert.Empty(paths.GroupBy(static path => path, StringComparer.OrdinalIgnoreCase).Where(static same => same.Count() > 1).SelectMany(static same => same));
    }

    /// <summary>Names of devices with any extension, and characters that have a meaning in paths.</summary>
    [GeneratedRegex("""^(con|prn|aux|nul|com\d|lpt\d)(\.|$)|[<>:"\\|?*\x00-\x1f]|[. ]$""", RegexOptions.IgnoreCase)]
    private static partial Regex Forbidden { get; }
}
