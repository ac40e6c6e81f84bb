namespace Engine.Ui;

/// <summary>The same text in all elements of a row: they share one size, at which the longest of them fits.</summary>
internal sealed class TextKin
{
    private readonly List<Text> _texts = [];
    private bool _isOutdated;

    /// <summary>The size for all who are on show.</summary>
    public float Size { get; private set; } = float.MaxValue;

    public void Add(Text text)
    {
        _texts.Add(text);
        Mark();
    }

    public void Remove(Text text)
    {
        _texts.Remove(text);
        Mark();
    }

    /// <summary>Asks for a new size before the next drawing, since somebody's text or room has changed.</summary>
    public void Mark()
    {
        if (_isOutdated)
            return;

        _isOutdated = true;
        Runtime.Current.Get<LayoutSystem>().Wait(this);
    }

    public void Update()
    {
        if (!_isOutdated)
            return;

        _isOutdated = false;
        var size = float.MaxValue;
        foreach (var text in _texts)
            size = MathF.Min(size, text.FindBestSize());

        if (size == Size)
            return;

        Size = size;
        foreach (var text in _texts)
            text.SetMeshDirty();
    }
}
