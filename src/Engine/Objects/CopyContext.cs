namespace Engine;

/// <summary>Maps originals to their copies while a template or an asset is copied.</summary>
public sealed partial class CopyContext : IDisposable
{
    /// <summary>A context that held more copies than this is not reused, so that its memory is freed.</summary>
    private const int MostKept = 256;

    [Dependency] private static partial Idle Unused { get; }

    private readonly Dictionary<object, object> _copies = new(ReferenceEqualityComparer.Instance);

    /// <summary>Starts a copy with a reused context, without allocation; dispose of the context after the copy.</summary>
    internal static CopyContext Begin() => Unused.Contexts.TryPop(out var unused) ? unused : new CopyContext();

    public void Dispose()
    {
        if (_copies.Count > MostKept)
            return;

        _copies.Clear();
        Unused.Contexts.Push(this);
    }

    internal void Pair(object original, object copy) => _copies[original] = copy;

    /// <summary>The copy of an object that belongs to the copied tree; any other object is shared and returned itself.</summary>
    public T Reference<T>(T original) where T : class? =>
        original is not null && _copies.TryGetValue(original, out var copy) ? (T)copy : original;

    /// <summary>A deep copy of a record; the same record always gives the same copy, so graphs keep their shape.</summary>
    public T Record<T>(T original) where T : class?
    {
        if (original is not IContentRecord record)
            return original;

        if (_copies.TryGetValue(record, out var known))
            return (T)known;

        var copy = record.CreateSame();
        _copies.Add(record, copy);
        copy.CopyFields(record, this);
        return (T)copy;
    }

    /// <summary>Copies the value of a field whose type does not tell whether it holds a record, an engine object or a plain value.</summary>
    public T Any<T>(T original) => original switch
    {
        IContentRecord record => (T)Record(record),
        EngineObject engineObject => (T)(object)Reference(engineObject),
        _ => original,
    };

    /// <summary>A copy of a value type that holds records or lists.</summary>
    public T Value<T>(in T original) where T : struct, IContentValue<T> => original.Copy(this);

    private sealed class Idle
    {
        public Stack<CopyContext> Contexts { get; } = new();
    }
}
