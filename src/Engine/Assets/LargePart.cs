namespace Engine;

/// <summary>An asset with a large part, such as a texture or mesh, that it can make again.</summary>
internal interface ILargeAsset
{
    /// <summary>Starts to make the large part on another thread, for use soon after.</summary>
    void Prepare();

    /// <summary>Keeps the large part alive only as long as it is in use elsewhere.</summary>
    void LetGo();
}

/// <summary>A large part of an asset. It is made at its first use, and again at the first use after it was released.</summary>
internal sealed class LargePart<T>(Func<T> make) where T : class
{
    private T? _value;
    private Lazy<T>? _ahead;
    private WeakReference<T>? _left;

    /// <summary>Whether the asset itself keeps the part alive, or has started to make it.</summary>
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

    /// <summary>The released part, if it is still in use elsewhere; it is shared instead of made twice.</summary>
    private T? Find() => _left != null && _left.TryGetTarget(out var left) ? left : null;
}
