namespace Engine.Desktop;

/// <summary>Packs pictures into a texture, in rows of pictures with similar heights.</summary>
internal sealed class AtlasPacker(int width, int height)
{
    private readonly List<Row> _rows = [];
    private int _top;

    /// <summary>The height of the texture, which may grow without moving existing pictures.</summary>
    public int Height { get; set; } = height;

    public bool TryPlace(int pictureWidth, int pictureHeight, out int x, out int y)
    {
        (x, y) = (0, 0);
        var best = -1;
        for (var i = 0; i < _rows.Count; i++)
        {
            var row = _rows[i];
            if (row.Height >= pictureHeight && row.Used + pictureWidth <= width && (best < 0 || row.Height < _rows[best].Height))
                best = i;
        }

        // If the best row is much higher than the picture, a new row wastes less space.
        if (best < 0 || (_rows[best].Height > pictureHeight * 1.3f && _top + pictureHeight <= Height))
        {
            if (pictureWidth > width || _top + pictureHeight > Height)
                return false;

            _rows.Add(new Row(_top, pictureHeight, 0));
            _top += pictureHeight;
            best = _rows.Count - 1;
        }

        (x, y) = (_rows[best].Used, _rows[best].Top);
        _rows[best] = _rows[best] with { Used = x + pictureWidth };
        return true;
    }

    public void Clear()
    {
        _rows.Clear();
        _top = 0;
    }

    private readonly record struct Row(int Top, int Height, int Used);
}
