using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws each picture once for all who show it. Those that were shown last are kept; others stay only as long as something shows them.</summary>
internal sealed class DrawnPictures
{
    /// <summary>More than home and a match show together, so that both are there at once when the player comes back.</summary>
    private const long MostPixels = 8 << 20;

    private readonly Dictionary<Int128, (WeakReference<Texture> Texture, Rect Place)> _drawn = [];
    private readonly Dictionary<Texture, LinkedListNode<Texture>> _places = [];
    private readonly LinkedList<Texture> _latest = [];
    private long _pixels;

    /// <summary>Finds or draws what a source looks like, and the part of the texture that shows it.</summary>
    public (Texture Texture, Rect Place)? Draw(PictureSource source)
    {
        if (_drawn.TryGetValue(source.Id, out var known) && known.Texture.TryGetTarget(out var texture) && texture.Exists())
            return (texture, known.Place);

        if (source.Draw() is not { Texture: { } fresh } picture)
            return null;

        _drawn[source.Id] = (new WeakReference<Texture>(fresh), picture.Pixels);
        return (fresh, picture.Pixels);
    }

    /// <summary>Something shows a picture now.</summary>
    public void Keep(Texture texture)
    {
        if (_latest.First?.Value == texture)
            return;

        if (_places.TryGetValue(texture, out var place))
        {
            _latest.Remove(place);
            _latest.AddFirst(place);
            return;
        }

        _places.Add(texture, _latest.AddFirst(texture));
        _pixels += SizeOf(texture);
        while (_pixels > MostPixels && _latest.Last is { } oldest && oldest.Value != texture)
        {
            _latest.RemoveLast();
            _places.Remove(oldest.Value);
            _pixels -= SizeOf(oldest.Value);
        }
    }

    /// <summary>Keeps only what something shows.</summary>
    public void LetGo()
    {
        _latest.Clear();
        _places.Clear();
        _pixels = 0;
    }

    private static long SizeOf(Texture texture) => (long)texture.Width * texture.Height;
}
