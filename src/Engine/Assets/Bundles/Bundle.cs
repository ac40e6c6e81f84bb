namespace Engine;

/// <summary>A folder or a packed file of assets. Opening it reads only the names.</summary>
public sealed partial class Bundle : IDisposable
{
    private readonly IBundleFiles _files;
    private readonly HashSet<string> _wholeKinds = [];
    private AssetEntries _entries;

    internal Bundle(AssetDatabase assets, string name, string path, IBundleFiles files)
    {
        Assets = assets;
        Name = name;
        Location = path;
        _files = files;
        _entries = new AssetEntries(this, ReadIndex());
    }

    public AssetDatabase Assets { get; }
    public string Name { get; }
    public string Location { get; }

    /// <summary>False once the bundle was closed; a closed bundle loads nothing.</summary>
    public bool IsOpen { get; private set; } = true;

    /// <summary>Identifies the build of a packed bundle; 0 for a folder.</summary>
    public uint Checksum => (_files as PackFiles)?.IndexChecksum ?? 0;

    /// <inheritdoc cref="BundleIndex.HasUnreadSets"/>
    internal bool HasUnreadSets => _entries.Index.HasUnreadSets;

    internal bool HasMistakes => _entries.Index.Problems.Count > 0 || _entries.Created.Any(static entry => entry.Problems.Count > 0);

    /// <summary>The problems of everything that was loaded so far.</summary>
    internal IEnumerable<ContentProblem> Mistakes => _entries.Index.Problems.Concat(_entries.Created.SelectMany(static entry => entry.Problems));

    /// <inheritdoc cref="AssetEntries.Created"/>
    internal IEnumerable<AssetEntry> KnownEntries => _entries.Created;

    /// <summary>The names of all assets.</summary>
    public IEnumerable<string> AssetNames => _entries.Index.All.Select(static asset => asset.Name);

    public bool Contains(string name) => _entries.Index.Has(name);

    /// <summary>Loads the asset of a name, or the component of that type from a template; null when there is none.</summary>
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

    /// <summary>
    /// Loads like <see cref="Load{T}(string)"/>, but reads and parses all needed files on another thread, and spreads large assets over
    /// several frames.
    /// </summary>
    /// <param name="progress">Receives the share of the files known so far that is read, on that other thread.</param>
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

        // Parsed files that were not needed after all would otherwise stay in memory for good.
        foreach (var entry in parsed)
            entry.Prepared = null;

        return loaded;
    }

    /// <summary>Loads all valid files with an extension, such as ".texts". Files that are added or corrected later count as reloaded.</summary>
    public List<T> LoadAll<T>(string extension) where T : DataAsset
    {
        _wholeKinds.Add(extension);
        return [.. _entries.All.Where(entry => entry.Path.EndsWith(extension, StringComparison.Ordinal)).Select(Assets.Load).OfType<T>()];
    }

    /// <summary>Releases all assets that are not in use, and lets failed ones load again.</summary>
    public void ClearCache()
    {
        foreach (var entry in _entries.Created)
            entry.LetGo();
    }

    /// <summary>Releases the assets of a name as soon as they are no longer in use.</summary>
    public void LetGo(string name)
    {
        foreach (var entry in Find(name))
            entry.LetGo();
    }

    /// <summary>Loads every asset and returns all problems.</summary>
    public List<ContentProblem> Check()
    {
        // With wrong layers, nearly everything looks wrong.
        if (this == Assets.Main && Runtime.Current.Get<LayerNames>().Mistakes is { Count: > 0 } layers)
            return FindCauses(layers);

        foreach (var entry in _entries.All)
            Assets.Load(entry);

        var late = _entries.Created.SelectMany(static entry => entry.Unread).ToArray().SelectMany(static reference => reference.Read(static _ => { }));
        var between = ContentLoaders.All<IContentCheck>().SelectMany(check => check.Check(this));
        return FindCauses(late.Concat(Mistakes).Concat(between));
    }

    /// <summary>Closes the bundle and destroys everything that was loaded from it.</summary>
    public void Dispose()
    {
        if (!IsOpen)
            return;

        IsOpen = false;
        foreach (var entry in _entries.Created)
        {
            if (entry.Asset is SceneObject template)
                template.DestroyNow();
            else if (entry.Asset is DataAsset asset)
                asset.DestroyNow();
        }

        _entries = new AssetEntries(this, BundleIndex.Empty);
        _files.Dispose();
        Assets.Forget(this);
    }

    /// <summary>Whether <see cref="LoadAll{T}"/> was called for this kind of file, so that new files must load too.</summary>
    internal bool IsWhollyLoaded(string path) => _wholeKinds.Contains(Path.GetExtension(path));

    internal AssetEntry[] Find(string name) => _entries.Find(name);

    /// <summary>The entries of all assets in a file.</summary>
    internal AssetEntry[] EntriesOf(string path) => [.. _entries.All.Where(entry => entry.Path == path)];

    /// <summary>Removes problems that only follow from another broken asset.</summary>
    internal static List<ContentProblem> FindCauses(IEnumerable<ContentProblem> mistakes)
    {
        var problems = mistakes.ToArray();
        var causes = problems.Where(static problem => !problem.IsConsequence).ToArray();
        return [.. (causes.Length > 0 ? causes : problems).Distinct().OrderBy(static problem => problem.File, StringComparer.Ordinal).ThenBy(static problem => problem.Line)];
    }
}
