namespace Engine.Ui;

/// <summary>Copies of the same text in the elements of a list. They share one font size, at which the longest of them fits.</summary>
internal sealed class TextKin
{
    private readonly List<Text> _texts = [];
    private bool _isOutdated;

    /// <summary>The font size for all texts of the group.</summary>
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

    /// <summary>Requests a new size before the next drawing, because a text or its room has changed.</summary>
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
