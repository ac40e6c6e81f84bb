using System.Collections.Concurrent;
using System.IO.Enumeration;

namespace Engine;

/// <summary>The files in a folder and its subfolders. All runtimes of the process share a listing until one of the folders changes.</summary>
internal sealed class FolderListing
{
    /// <summary>
    /// The precision of file times; FAT keeps every second second. Two changes within it may have the same time stamp, so newer folders are
    /// listed again.
    /// </summary>
    public static readonly TimeSpan SurelyOver = TimeSpan.FromSeconds(2);

    private static readonly ConcurrentDictionary<string, FolderListing> Kept = new();

    private readonly List<(string Path, DateTime Changed)> _folders = [];

    /// <summary>Whether changes of a folder might go unnoticed.</summary>
    private bool _isUnsure;

    private FolderListing(string folder)
    {
        Note(folder, Directory.GetLastWriteTimeUtc(folder));
        var options = new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = 0, IgnoreInaccessible = false };
        var files = new FileSystemEnumerable<string>(folder, (ref FileSystemEntry entry) => entry.ToFullPath()[folder.Length..].Replace('\\', '/').TrimStart('/'), options)
        {
            ShouldIncludePredicate = (ref FileSystemEntry entry) =>
            {
                if (!entry.IsDirectory)
                    return true;

                // The time of a link is not that of its target.
                _isUnsure |= entry.Attributes.HasFlag(FileAttributes.ReparsePoint);
                Note(entry.ToFullPath(), entry.LastWriteTimeUtc.UtcDateTime);
                return false;
            },
        };
        Paths = [.. files.Order(StringComparer.Ordinal)];
    }

    /// <summary>The sorted paths of the files, relative to the folder and with forward slashes.</summary>
    public string[] Paths { get; }

    private bool IsCurrent => _folders.TrueForAll(static folder => Directory.GetLastWriteTimeUtc(folder.Path) == folder.Changed);

    public static FolderListing Of(string folder)
    {
        if (Kept.TryGetValue(folder, out var kept) && kept.IsCurrent)
            return kept;

        var listing = new FolderListing(folder);
        if (!listing._isUnsure)
            Kept[folder] = listing;

        return listing;
    }

    /// <summary>Lists a folder again at the next access, even if it seems unchanged.</summary>
    public static void Forget(string folder) => Kept.TryRemove(folder, out _);

    private void Note(string folder, DateTime changed)
    {
        _isUnsure |= DateTime.UtcNow - changed < SurelyOver;
        _folders.Add((folder, changed));
    }
}
