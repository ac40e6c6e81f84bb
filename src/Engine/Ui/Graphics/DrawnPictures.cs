using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws each picture once for all who show it. Those that were shown last are kept; others stay only as long as something shows them.</summary>
internal sealed partial class DrawnPictures
{
    [Dependency] private partial IRenderDevice? RenderDevice { get; }

    /// <summary>More than home and a match show together, so that both are there at once when the player comes back.</summary>
    private const long MostPixels = 8 << 20;

    private readonly Dictionary<Int128, (WeakReference<Texture> Texture, Rect Place)> _drawn = [];
    private readonly Dictionary<Texture, LinkedListNode<(Texture Texture, int Round)>> _places = [];
    private readonly LinkedList<(Texture Texture, int Round)> _latest = [];
    private long _pixels;
    private int _round;
    private Task _writing = Task.CompletedTask;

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

    /// <summary>Writes a picture that was just drawn, one after the other.</summary>
    public async Task Keep(Sprite picture, MadeFile file)
    {
        var texture = picture.Texture!;
        var pixels = (texture as Texture2D)?.Memory;

        // By then it is drawn, and nobody waits for that.
        await GameTask.NextFrame();
        pixels ??= RenderDevice?.ReadPixels((RenderTexture)texture);
        // When a whole world ends in between, the device has nothing left of it: an empty picture would be shown for ever.
        if (pixels != null && pixels.AsSpan().ContainsAnyExcept((byte)0))
            _writing = _writing.ContinueWith(_ => file.Write(writer => PictureFile.Write(writer, texture, picture.Pixels, pixels)), TaskScheduler.Default);
    }

    /// <summary>Something shows a picture now.</summary>
    public void Keep(Texture texture)
    {
        if (_places.TryGetValue(texture, out var place))
        {
            place.Value = (texture, _round);
            if (_latest.First == place)
                return;

            _latest.Remove(place);
            _latest.AddFirst(place);
            return;
        }

        _places.Add(texture, _latest.AddFirst((texture, _round)));
        _pixels += SizeOf(texture);
        while (_pixels > MostPixels && _latest.Last is { } oldest && oldest.Value.Texture != texture)
            Forget(oldest);
    }

    /// <summary>Forgets what nothing has shown since the last time.</summary>
    public void LetGoOfOld()
    {
        while (_latest.Last is { } oldest && oldest.Value.Round < _round)
            Forget(oldest);

        _round++;
    }

    /// <summary>Keeps only what something shows.</summary>
    public void LetGo()
    {
        _latest.Clear();
        _places.Clear();
        _pixels = 0;
    }

    private void Forget(LinkedListNode<(Texture Texture, int Round)> place)
    {
        _latest.Remove(place);
        _places.Remove(place.Value.Texture);
        _pixels -= SizeOf(place.Value.Texture);
    }

    private static long SizeOf(Texture texture) => (long)texture.Width * texture.Height;
}
