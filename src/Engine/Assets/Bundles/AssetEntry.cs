namespace Engine;

/// <summary>One asset in a bundle's index, with its loaded object if there is one.</summary>
internal sealed class AssetEntry(Bundle bundle, IndexedAsset asset)
{
    private WeakReference<EngineObject>? _held;
    private EngineObject? _kept;
    private HashSet<AssetEntry>? _users;
    private List<LateReference>? _unread;

    public Bundle Bundle => bundle;

    /// <summary>The name by which code and content refer to the asset.</summary>
    public string Name => asset.Name;

    /// <summary>The file that holds it.</summary>
    public string Path => asset.Path;

    /// <summary>Whether the file is a set of several named assets.</summary>
    public bool IsOneOfSeveral => asset.IsOneOfSeveral;

    /// <summary>The problems of its file. An entry with problems does not load until the file changes or the cache is cleared.</summary>
    public IReadOnlyList<ContentProblem> Problems { get; set; } = [];

    /// <summary>The parsed file, when another thread has already read it.</summary>
    public ParsedFile? Prepared { get; set; }

    public bool IsLoading { get; set; }

    /// <summary>The assets that refer to this asset or hold a copy of it.</summary>
    public HashSet<AssetEntry> Users => _users ??= [];

    /// <summary>References of this asset whose targets are not loaded yet.</summary>
    public List<LateReference> Unread => _unread ??= [];

    /// <summary>The loaded object, as long as it is in use; the unfinished object while it loads.</summary>
    public EngineObject? Asset
    {
        get => _kept.Exists() ? _kept : _held != null && _held.TryGetTarget(out var held) && held.Exists() ? held : null;
        set
        {
            _kept = value;
            _held = value.Exists() ? new WeakReference<EngineObject>(value) : null;
        }
    }

    /// <summary>Stops keeping the object alive. As long as it is in use elsewhere, later loads still give the same object.</summary>
    public void LetGo()
    {
        (Asset as ILargeAsset)?.LetGo();
        _kept = null;
        Problems = [];
        Prepared = null;
    }
}

/// <summary>A parsed content file, which never changes; the root is null when the text is broken.</summary>
internal sealed record ParsedFile(byte[] Content, ContentElement? Root, IReadOnlyList<ContentProblem> Problems);
