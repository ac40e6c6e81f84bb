using System.IO.Enumeration;
using System.Text.RegularExpressions;

namespace Thicket.Tests;

/// <summary>Whether Windows and Macs can hold every file: they take some letters for the same, and forbid some names.</summary>
public sealed partial class FileNameTests
{
    /// <summary>Windows ends a path at 259 letters, and what is built beside the code has longer names than the code.</summary>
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

    /// <summary>Devices, whatever their ending, and letters that have a meaning in paths.</summary>
    [GeneratedRegex("""^(con|prn|aux|nul|com\d|lpt\d)(\.|$)|[<>:"\\|?*\x00-\x1f]|[. ]$""", RegexOptions.IgnoreCase)]
    private static partial Regex Forbidden { get; }
}
