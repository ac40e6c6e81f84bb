namespace Engine;

/// <summary>The open bundles of a runtime; loads assets from them.</summary>
public sealed partial class AssetDatabase : IRuntimeService, IDisposable
{
    private const string MainName = "Main";

    private readonly List<Bundle> _bundles = [];
    private Runtime _runtime = null!;
    private Bundle? _main;
    private Task<Bundle>? _mainAhead;
    private int _making;

    /// <summary>All open bundles, in the order in which they were opened.</summary>
    public IReadOnlyList<Bundle> Bundles => _bundles;

    /// <summary>The content that comes with the program.</summary>
    public Bundle Main => _main is { IsOpen: true } ? _main : _main = OpenMain();

    /// <summary>Whether other threads still create meshes, textures and the like; showing an unfinished one now blocks the frame.</summary>
    public bool IsMaking => Volatile.Read(ref _making) > 0;

    /// <summary>Whether an asset failed to load because its file is wrong; the problems are in the log. Callable from any thread.</summary>
    public bool HasMistakes => HasWrongLayers || _bundles.Exists(static bundle => bundle.HasMistakes);

    /// <summary>The problems of all files that were read so far.</summary>
    public IReadOnlyList<ContentProblem> Mistakes => Bundle.FindCauses(_bundles.SelectMany(static bundle => bundle.Mistakes));

    void IRuntimeService.Attach(Runtime runtime) => _runtime = runtime;

    /// <summary>Starts to open <see cref="Main"/> on another thread, while the caller does other work.</summary>
    public void OpenMainAhead() => _mainAhead = Task.Run(() =>
    {
        var path = ContentFolder.Find(_runtime.Options.ContentFolder);
        return new Bundle(this, MainName, path, Files(path));
    });

    /// <summary>Opens a folder or a packed file; throws <see cref="InvalidDataException"/> for a damaged or truncated one.</summary>
    public Bundle Open(string path, string? name = null)
    {
        name ??= Path.GetFileNameWithoutExtension(path);
        if (Find(name) is { } open)
            return open;

        return Add(name, path, Files(path));
    }

    /// <summary>Opens a bundle without blocking the frame; a synchronous open of the same path meanwhile gives the same bundle.</summary>
    public async Task<Bundle> OpenAsync(string path, string? name = null)
    {
        name ??= Path.GetFileNameWithoutExtension(path);
        if (Find(name) is { } open)
            return open;

        var files = await Task.Run(() => Files(path));
        if (Find(name) is not { } opened)
            return Add(name, path, files);

        files.Dispose();
        return opened;
    }

    public Bundle? Find(string name) => _bundles.Find(bundle => bundle.Name == name);

    /// <summary>
    /// Loads an asset from the program's own content, or else from the bundle that was opened last: an older version of that bundle may
    /// still be open.
    /// </summary>
    public T? Load<T>(string name) where T : class => (T?)Load(name, typeof(T));

    public object? Load(string name, Type type)
    {
        if (Main.Load(name, type) is { } found)
            return found;

        for (var i = _bundles.Count - 1; i >= 0; i--)
        {
            if (_bundles[i] != _main && _bundles[i].Load(name, type) is { } other)
                return other;
        }

        return null;
    }

    public T? Load<T>() where T : class => Load<T>(typeof(T).Name);

    /// <summary>The content of a text file by its name or path without extension.</summary>
    public string? LoadText(string name) => Load<TextAsset>(name)?.Text;

    /// <summary>Runs a function on another thread; <see cref="IsMaking"/> is true meanwhile.</summary>
    internal Task<T> MakeAhead<T>(Func<T> make)
    {
        Interlocked.Increment(ref _making);
        return Task.Run(() =>
        {
            try
            {
                return make();
            }
            finally
            {
                Interlocked.Decrement(ref _making);
            }
        });
    }

    /// <summary>Lets every bundle release the assets that are not in use.</summary>
    public void ClearCache()
    {
        foreach (var bundle in _bundles)
            bundle.ClearCache();
    }

    /// <summary>Releases the large parts of assets, such as textures, that are not in use; the assets make them again when needed.</summary>
    internal void LetGoOfLargeParts()
    {
        foreach (var bundle in _bundles)
        {
            foreach (var entry in bundle.KnownEntries)
                (entry.Asset as ILargeAsset)?.LetGo();
        }
    }

    public void Dispose()
    {
        StopWatching();
        foreach (var bundle in _bundles.ToArray())
            bundle.Dispose();
    }

    internal void Forget(Bundle bundle) => _bundles.Remove(bundle);

    private static IBundleFiles Files(string path) => Directory.Exists(path) ? new FolderFiles(path) : new PackFiles(path);

    private Bundle OpenMain()
    {
        if (Interlocked.Exchange(ref _mainAhead, null) is not { } ahead)
            return Open(ContentFolder.Find(_runtime.Options.ContentFolder), MainName);

        return Add(ahead.GetAwaiter().GetResult());
    }

    private Bundle Add(string name, string path, IBundleFiles files) => Add(new Bundle(this, name, path, files));

    private Bundle Add(Bundle bundle)
    {
        _bundles.Add(bundle);
        return bundle;
    }
}
