using System.Collections.Concurrent;

namespace Engine;

/// <summary>The names of a bundle's assets. Runtimes of the process that open the same unchanged bundle share its index.</summary>
internal sealed class BundleIndex
{
    public const string SetEnding = ".set.xml";

    private static readonly ConcurrentDictionary<string, WeakReference<BundleIndex>> Kept = new();

    private readonly List<IndexedAsset> _all = [];
    private readonly Dictionary<string, IndexedAsset[]> _byName = new(StringComparer.Ordinal);
    private readonly List<ContentProblem> _problems = [];
    private readonly Source _source;

    private BundleIndex(Source source, Func<string, ParsedFile> parse)
    {
        _source = source;
        foreach (var path in source.Paths)
        {
            if (path.EndsWith(SetEnding, StringComparison.Ordinal))
                AddSet(path, parse(path));
            else
                AddFile(path);
        }
    }

    public static BundleIndex Empty { get; } = new(new Source([], []), static _ => throw new InvalidOperationException());

    /// <summary>All assets in the order of their files. Each is at its own <see cref="IndexedAsset.Number"/>.</summary>
    public IReadOnlyList<IndexedAsset> All => _all;

    public IReadOnlyList<ContentProblem> Problems => _problems;

    /// <summary>Whether a set file is broken XML, so that the names of its assets are unknown.</summary>
    public bool HasUnreadSets { get; private set; }

    public static BundleIndex Read(string location, IBundleFiles files, Func<string, ParsedFile> parse)
    {
        var source = Source.Of(files);
        if (Kept.TryGetValue(location, out var reference) && reference.TryGetTarget(out var kept) && kept._source.IsSame(source))
            return kept;

        var index = new BundleIndex(source, parse);
        Kept[location] = new WeakReference<BundleIndex>(index);
        return index;
    }

    public bool Has(string name) => _byName.ContainsKey(name);

    public IndexedAsset[] Find(string name) => _byName.GetValueOrDefault(name) ?? [];

    private void AddFile(string path)
    {
        var extension = Path.GetExtension(path);
        if (extension != ".xml" && ContentLoaders.Find<IFileLoader>(extension) == null)
            return;

        var plainPath = path[..^extension.Length];
        var asset = Create(plainPath[(plainPath.LastIndexOf('/') + 1)..], path, isOneOfSeveral: false);
        Add(asset.Name, asset);
        if (plainPath != asset.Name)
            Add(plainPath, asset);
    }

    private void AddSet(string path, ParsedFile parsed)
    {
        _problems.AddRange(parsed.Problems);
        HasUnreadSets |= parsed.Root == null;
        foreach (var child in parsed.Root?.Children ?? [])
        {
            if (child.Peek("name") is { } name)
                Add(name, Array.Find(Find(name), asset => asset.Path == path) ?? Create(name, path, isOneOfSeveral: true));
            else
                _problems.Add(new ContentProblem(path, child.Line, $"<{child.Name}> needs a name in a set."));
        }
    }

    private IndexedAsset Create(string name, string path, bool isOneOfSeveral)
    {
        var asset = new IndexedAsset(_all.Count, name, path, isOneOfSeveral);
        _all.Add(asset);
        return asset;
    }

    private void Add(string key, IndexedAsset asset)
    {
        var others = Find(key);
        if (others.Any(other => Path.GetExtension(other.Path) == Path.GetExtension(asset.Path)))
            _problems.Add(new ContentProblem(asset.Path, 1, $"The name \"{key}\" is taken by {others[0].Path}."));

        _byName[key] = [.. others, asset];
    }

    /// <summary>Everything that an index depends on.</summary>
    /// <param name="paths">The list of files, which is the same object as long as no file comes or goes.</param>
    /// <param name="sets">The stamps of the set files.</param>
    private sealed class Source(IReadOnlyCollection<string> paths, long?[] sets)
    {
        /// <summary>The kinds of files that the program can load, which grow with each loaded assembly.</summary>
        private readonly object _loaders = ContentLoaders.Version;

        public IReadOnlyCollection<string> Paths => paths;

        public static Source Of(IBundleFiles files)
        {
            var paths = files.Paths;
            return new Source(paths, [.. paths.Where(static path => path.EndsWith(SetEnding, StringComparison.Ordinal)).Select(files.Stamp)]);
        }

        public bool IsSame(Source other) =>
            ReferenceEquals(paths, other.Paths) && ReferenceEquals(_loaders, other._loaders) && !sets.Contains(null) && sets.SequenceEqual(other.Sets);

        private long?[] Sets => sets;
    }
}

/// <summary>An asset's name, and the file that holds it.</summary>
/// <param name="Number">The position in <see cref="BundleIndex.All"/>.</param>
/// <param name="IsOneOfSeveral">Whether the file is a set of several named assets.</param>
internal sealed record IndexedAsset(int Number, string Name, string Path, bool IsOneOfSeveral);
