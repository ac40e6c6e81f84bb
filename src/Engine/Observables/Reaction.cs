namespace Engine;

/// <summary>Calls back with a value at once and whenever it changes, as long as its owner exists.</summary>
public sealed class Reaction<T> : Watcher, IDisposable
{
    private readonly EngineObject? _owner;
    private readonly int _life;
    private readonly Func<T> _read;
    private readonly Action<T> _react;
    private readonly bool _tellsAlways;
    private T _value = default!;

    /// <param name="owner">The reaction ends when this object is destroyed; null if it only ends when disposed of.</param>
    /// <param name="read">Reads the value from observable state.</param>
    /// <param name="react">Receives the value.</param>
    public Reaction(EngineObject? owner, Func<T> read, Action<T> react)
        : this(owner, read, react, tellsAlways: false)
    {
    }

    internal Reaction(EngineObject? owner, Func<T> read, Action<T> react, bool tellsAlways)
    {
        (_owner, _life, _read, _react, _tellsAlways) = (owner, owner is { InstanceId: var life } ? life : 0, read, react, tellsAlways);
        if (Host is var host && host.Exists())
            host.Ended += Stop;

        ReadAgain();
        react(_value);
    }

    /// <summary>Whether the owner is gone. A reused object has another <see cref="EngineObject.InstanceId"/> than the destroyed owner.</summary>
    internal override bool IsIdle => _owner is { IsDestroyed: true } || (_owner is { InstanceId: var life } && life != _life);

    /// <summary>The object that ends the reaction at its own end. Without it, the next change would, and until then the owner would stay in memory.</summary>
    private SceneObject? Host => _owner switch
    {
        SceneObject owner => owner,
        Component owner => owner.SceneObject,
        _ => null,
    };

    public void Dispose()
    {
        if (Host is var host && host.Exists())
            host.Ended -= Stop;

        Stop();
    }

    protected override void Read() => _value = _read();

    protected internal override void OnChanged()
    {
        if (IsIdle)
        {
            Stop();
            return;
        }

        var before = _value;
        ReadAgain();
        if (_tellsAlways || !EqualityComparer<T>.Default.Equals(before, _value))
            _react(_value);
    }
}
