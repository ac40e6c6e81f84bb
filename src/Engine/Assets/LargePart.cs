namespace Engine;

/// <summary>An asset that holds something large, which it can make again.</summary>
internal interface ILargeAsset
{
    /// <summary>Has it made on another core, for whoever may use it soon.</summary>
    void Prepare();

    /// <summary>Keeps it no longer than somebody uses it.</summary>
    void LetGo();
}

/// <summary>Something large of an asset: made when it is first looked at, and again when it is wanted after the asset has let it go.</summary>
internal sealed class LargePart<T>(Func<T> make) where T : class
{
    private T? _value;
    private Lazy<T>? _ahead;
    private WeakReference<T>? _left;

    /// <summary>It is there also without anybody who uses it, or will be.</summary>
    public bool IsKept => _value != null || _ahead != null;

    public T Value => _value ??= Find() ?? _ahead?.Value ?? make();

    /// <inheritdoc cref="ContentReader.MakeToSee"/>
    public void Prepare()
    {
        if (_value == null && Find() == null)
            _ahead ??= ContentReader.MakeToSee(make);
    }

    public void LetGo()
    {
        if (_value != null)
            _left = new WeakReference<T>(_value);

        (_value, _ahead) = (null, null);
    }

    /// <summary>Whoever has used it all the time shares it with those who come back to it.</summary>
    private T? Find() => _left != null && _left.TryGetTarget(out var left) ? left : null;
}
