using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// Draws each picture once for all its users. The most recently used ones stay in memory, all others only while they are displayed.
/// </summary>
internal sealed partial class DrawnPictures
{
    [Dependency] private partial IRenderDevice? RenderDevice { get; }

    /// <summary>
    /// The number of pixels to keep. It is enough for home and a match together, so that both appear at once when the player returns.
    /// </summary>
    private const long MostPixels = 8 << 20;

    private readonly Dictionary<Int128, (WeakReference<Texture> Texture, Rect Place)> _drawn = [];
    private readonly Dictionary<Texture, LinkedListNode<(Texture Texture, int Round)>> _places = [];
    private readonly LinkedList<(Texture Texture, int Round)> _latest = [];
    private long _pixels;
    private int _round;
    private Task _writing = Task.CompletedTask;

    /// <summary>Finds or draws the picture of a source; returns its texture and the part that it covers.</summary>
    public (Texture Texture, Rect Place)? Draw(PictureSource source)
    {
        if (_drawn.TryGetValue(source.Id, out var known) && known.Texture.TryGetTarget(out var texture) && texture.Exists())
            return (texture, known.Place);

        if (source.Draw() is not { Texture: { } fresh } picture)
            return null;

        _drawn[source.Id] = (new WeakReference<Texture>(fresh), picture.Pixels);
        return (fresh, picture.Pixels);
    }

    /// <summary>Stores a new picture on disk, after all earlier ones.</summary>
    public async Task Keep(Sprite picture, MadeFile file)
    {
        var texture = picture.Texture!;
        var pixels = (texture as Texture2D)?.Memory;

        // In the next frame the picture is drawn, and reading its pixels does not block.
        await GameTask.NextFrame();
        pixels ??= RenderDevice?.ReadPixels((RenderTexture)texture);
        // If the graphics context is destroyed meanwhile, the pixels are empty; such a picture must not be stored, because it would then be
        // used for ever.
        if (pixels != null && pixels.AsSpan().ContainsAnyExcept((byte)0))
            _writing = _writing.ContinueWith(_ => file.Write(writer => PictureFile.Write(writer, texture, picture.Pixels, pixels)), TaskScheduler.Default);
    }

    /// <summary>Marks a picture as the most recently used one.</summary>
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

    /// <summary>Releases pictures that were not used since the previous call.</summary>
    public void LetGoOfOld()
    {
        while (_latest.Last is { } oldest && oldest.Value.Round < _round)
            Forget(oldest);

        _round++;
    }

    /// <summary>Releases all pictures that are not displayed.</summary>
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
