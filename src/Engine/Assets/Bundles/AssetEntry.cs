namespace Engine;

/// <summary>What a bundle knows about one of its assets.</summary>
internal sealed class AssetEntry(Bundle bundle, string name, string path, bool isOneOfSeveral)
{
    private WeakReference<EngineObject>? _held;
    private EngineObject? _kept;
    private HashSet<AssetEntry>? _users;
    private List<LateReference>? _unread;

    public Bundle Bundle => bundle;

    /// <summary>The name to ask for.</summary>
    public string Name => name;

    /// <summary>The file that holds it.</summary>
    public string Path => path;

    /// <summary>The file is a set of named assets.</summary>
    public bool IsOneOfSeveral => isOneOfSeveral;

    /// <summary>What is wrong with it; it will not load until its file changes or the misses are forgotten.</summary>
    public IReadOnlyList<ContentProblem> Problems { get; set; } = [];

    /// <summary>The elements of its file, when another thread has read them already.</summary>
    public ParsedFile? Prepared { get; set; }

    public bool IsLoading { get; set; }

    /// <summary>The assets that refer to it or hold a copy.</summary>
    public HashSet<AssetEntry> Users => _users ??= [];

    /// <summary>What it refers to without having loaded it.</summary>
    public List<LateReference> Unread => _unread ??= [];

    /// <summary>The loaded object, as long as anyone holds it; while it loads, the unfinished one.</summary>
    public EngineObject? Asset
    {
        get => _kept.Exists() ? _kept : _held != null && _held.TryGetTarget(out var held) && held.Exists() ? held : null;
        set
        {
            _kept = value;
            _held = value.Exists() ? new WeakReference<EngineObject>(value) : null;
        }
    }

    /// <summary>Stops keeping the object alive; who holds it still shares it with later loads.</summary>
    public void LetGo()
    {
        (Asset as ILargeAsset)?.LetGo();
        _kept = null;
        Problems = [];
        Prepared = null;
    }
}

/// <summary>A content file after parsing, which stays as it is; the root is absent when the text is broken.</summary>
internal sealed record ParsedFile(byte[] Content, ContentElement? Root, IReadOnlyList<ContentProblem> Problems);
