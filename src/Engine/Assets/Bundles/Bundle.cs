namespace Engine;

/// <summary>A folder or a packed file of assets, opened by reading the names in it.</summary>
public sealed partial class Bundle : IDisposable
{
    private const string SetEnding = ".set.xml";

    private readonly IBundleFiles _files;
    private Dictionary<string, AssetEntry[]> _entries;
    private readonly HashSet<string> _wholeKinds = [];
    private List<ContentProblem> _indexProblems = [];

    internal Bundle(AssetDatabase assets, string name, string path, IBundleFiles files)
    {
        Assets = assets;
        Name = name;
        Location = path;
        _files = files;
        _entries = ReadIndex();
    }

    public AssetDatabase Assets { get; }
    public string Name { get; }
    public string Location { get; }

    /// <summary>False once the bundle was closed; it loads nothing any more.</summary>
    public bool IsOpen { get; private set; } = true;

    /// <summary>Tells one build of a packed bundle from another; 0 for a folder.</summary>
    public uint Checksum => (_files as PackFiles)?.IndexChecksum ?? 0;

    /// <summary>Nobody knows the names in a set that is no XML.</summary>
    internal bool HasUnreadSets { get; private set; }

    internal bool HasMistakes => _indexProblems.Count > 0 || Entries.Any(static entry => entry.Problems.Count > 0);

    /// <summary>What is wrong with whatever was loaded so far.</summary>
    internal IEnumerable<ContentProblem> Mistakes => _indexProblems.Concat(Entries.SelectMany(static entry => entry.Problems));

    internal IEnumerable<AssetEntry> Entries => _entries.Values.SelectMany(static entries => entries).Distinct();

    /// <summary>The names of all assets.</summary>
    public IEnumerable<string> AssetNames => Entries.Select(static entry => entry.Name);

    public bool Contains(string name) => _entries.ContainsKey(name);

    /// <summary>Loads the asset of a name, or the component of that type from a template; none when there is no such thing.</summary>
    public T? Load<T>(string name) where T : class => (T?)Load(name, typeof(T));

    /// <summary>Loads the asset that is named after its type, or after the main component of a template.</summary>
    public T? Load<T>() where T : class => Load<T>(typeof(T).Name);

    public object? Load(string name, Type type)
    {
        foreach (var entry in Find(name))
        {
            if (Assets.Load(entry) is { } asset && ContentReader.Convert(asset, type) is { } fitting)
                return fitting;
        }

        var slash = name.LastIndexOf('/');
        return slash > 0 && Load(name[..slash], typeof(IAssetCollection)) is IAssetCollection collection && collection.FindPart(name[(slash + 1)..]) is { } part
            ? ContentReader.Convert(part, type)
            : null;
    }

    /// <summary>Loads like <see cref="Load{T}(string)"/>, but reads and parses the files, and those they refer to, on another thread, and makes large things piece by piece.</summary>
    /// <param name="progress">Hears there which share of the files known so far is read.</param>
    public async Task<T?> LoadAsync<T>(string name, CancellationToken cancellation = default, IProgress<float>? progress = null) where T : class
    {
        var waiting = Find(name);
        var parsed = new List<AssetEntry>();
        if (waiting.Any(static entry => !entry.Asset.Exists() && entry.Problems.Count == 0))
        {
            var templates = await Task.Run(() => Prepare(waiting, parsed, progress, cancellation), cancellation);
            await LoadInPieces(templates, cancellation);
        }

        cancellation.ThrowIfCancellationRequested();
        var loaded = Load<T>(name);

        // What nothing asked for after all would stay in memory for good.
        foreach (var entry in parsed)
            entry.Prepared = null;

        return loaded;
    }

    /// <summary>Loads all files with an ending, such as ".texts", except broken ones; those that are added or mended later count as reloaded.</summary>
    public List<T> LoadAll<T>(string extension) where T : DataAsset
    {
        _wholeKinds.Add(extension);
        return [.. _entries.Values.SelectMany(static entries => entries).Where(entry => entry.Path.EndsWith(extension, StringComparison.Ordinal)).Distinct()
            .Select(Assets.Load).OfType<T>()];
    }

    /// <summary>Keeps nothing alive any more and forgets what could not be loaded.</summary>
    public void ClearCache()
    {
        foreach (var entry in Entries)
            entry.LetGo();
    }

    /// <summary>Keeps the assets of a name no longer than somebody holds them.</summary>
    public void LetGo(string name)
    {
        foreach (var entry in Find(name))
            entry.LetGo();
    }

    /// <summary>Loads every asset and gives everything that is wrong with them.</summary>
    public List<ContentProblem> Check()
    {
        foreach (var entry in Entries)
            Assets.Load(entry);

        var late = Entries.SelectMany(static entry => entry.Unread).ToArray().SelectMany(static reference => reference.Read(static _ => { }));
        var between = ContentLoaders.All<IContentCheck>().SelectMany(check => check.Check(this));
        return FindCauses(late.Concat(Mistakes).Concat(between));
    }

    /// <summary>Closes the bundle and destroys everything that was loaded from it.</summary>
    public void Dispose()
    {
        if (!IsOpen)
            return;

        IsOpen = false;
        foreach (var entry in Entries)
        {
            if (entry.Asset is SceneObject template)
                template.DestroyNow();
            else if (entry.Asset is DataAsset asset)
                asset.DestroyNow();
        }

        _entries = [];
        _files.Dispose();
        Assets.Forget(this);
    }

    /// <summary>Somebody wants every file of this kind.</summary>
    internal bool IsWhollyLoaded(string path) => _wholeKinds.Contains(Path.GetExtension(path));

    internal AssetEntry[] Find(string name) => _entries.GetValueOrDefault(name) ?? [];

    /// <summary>Leaves out what others complain of for want of a broken asset.</summary>
    internal static List<ContentProblem> FindCauses(IEnumerable<ContentProblem> mistakes)
    {
        var problems = mistakes.ToArray();
        var causes = problems.Where(static problem => !problem.IsConsequence).ToArray();
        return [.. (causes.Length > 0 ? causes : problems).Distinct().OrderBy(static problem => problem.File, StringComparer.Ordinal).ThenBy(static problem => problem.Line)];
    }
}
