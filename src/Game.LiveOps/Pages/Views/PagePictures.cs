using Engine.Rendering;
using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>The pictures of a page, each decoded once, whatever shows it. There is a limit for all of them, since the page is a stranger's.</summary>
public sealed class PagePictures(IPictureDecoder? decoder)
{
    /// <summary>The largest file.</summary>
    public const int MostBytesOfFile = 4 << 20;

    private const long MostBytes = 64 << 20;

    /// <summary>What the device takes at once.</summary>
    private const int BytesPerStep = 1 << 18;

    private readonly Dictionary<string, MovingPicture> _pictures = [];
    private long _bytes;

    /// <summary>A picture by its location; one that does not move has a single frame.</summary>
    public MovingPicture? Find(string? location) => location == null ? null : _pictures.GetValueOrDefault(location);

    /// <summary>Decodes a picture's file unless it is there already. Any thread may call it, one at a time.</summary>
    /// <exception cref="InvalidDataException">It is no picture, or too much.</exception>
    public void Decode(ImageConfig config)
    {
        if (config is not { Location: { } location, Data: { } file } || _pictures.ContainsKey(location) || decoder == null)
            return;

        if (DecodeFrames(config, file) is not { } picture)
            throw new InvalidDataException($"\"{location}\" is no picture, or a huge one.");

        // Smaller copies of each frame would take the device longer than the frame itself.
        foreach (var frame in picture.Frames)
            frame.Filter = TextureFilter.Linear;

        _pictures.Add(location, picture);
        _bytes += picture.Frames.Sum(static frame => (long)frame.Width * frame.Height * frame.BytesPerPixel);
        if (_bytes > MostBytes)
            throw new InvalidDataException($"The pictures of the page take more than {MostBytes >> 20} MB.");
    }

    /// <summary>Hands to the device what shows first, a little in each frame.</summary>
    public async Task Prepare(IRenderDevice device, CancellationToken cancellation)
    {
        var share = new FrameShare(cancellation);
        foreach (var picture in _pictures.Values)
            await Prepare(device, picture.Frames[Math.Min(1, picture.Frames.Count - 1)], share);
    }

    /// <summary>Hands the other frames of what moves to the device, while the page shows.</summary>
    public async Task PrepareRest(IRenderDevice device, CancellationToken cancellation)
    {
        var share = new FrameShare(cancellation);
        for (var i = 2; _pictures.Values.Any(picture => i <= picture.Frames.Count); i++)
        {
            foreach (var picture in _pictures.Values.Where(picture => picture.Frames.Count > 1 && i <= picture.Frames.Count))
                await Prepare(device, picture.Frames[i % picture.Frames.Count], share);
        }
    }

    /// <summary>Forgets all pictures, which nobody must show any longer.</summary>
    public void Clear()
    {
        foreach (var frame in _pictures.Values.SelectMany(static picture => picture.Frames))
            frame.DestroyNow();

        _pictures.Clear();
        _bytes = 0;
    }

    private MovingPicture? DecodeFrames(ImageConfig config, byte[] file)
    {
        if (config is GifConfig)
            return decoder!.DecodeFrames(file, MostBytes - _bytes);

        return decoder!.Decode(file) is { } texture ? new MovingPicture([texture], [0]) : null;
    }

    private static async Task Prepare(IRenderDevice device, Texture2D texture, FrameShare share)
    {
        while (!device.Prepare(texture, BytesPerStep))
            await share.Take();

        await share.Take();
    }
}
