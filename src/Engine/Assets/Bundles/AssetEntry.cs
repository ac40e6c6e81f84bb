namespace Engine;

/// <summary>What a bundle knows about one of its assets.</summary>
/// <param name="Bundle">Where it is from.</param>
/// <param name="Name">The name to ask for.</param>
/// <param name="Path">The file that holds it.</param>
/// <param name="IsOneOfSeveral">The file is a set of named assets.</param>
internal sealed record AssetEntry(Bundle Bundle, string Name, string Path, bool IsOneOfSeveral)
{
    private WeakReference<EngineObject>? _held;
    private EngineObject? _kept;

    /// <summary>What is wrong with it; it will not load until its file changes or the misses are forgotten.</summary>
    public IReadOnlyList<ContentProblem> Problems { get; set; } = [];

    /// <summary>The elements of its file, when another thread has read them already.</summary>
    public ParsedFile? Prepared { get; set; }

    public bool IsLoading { get; set; }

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
        _kept = null;
        Problems = [];
    }
}

/// <summary>A content file after parsing; the root is absent when the text is broken.</summary>
internal sealed record ParsedFile(byte[] Content, ContentElement? Root, List<ContentProblem> Problems);
