using Engine.Rendering;
using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>The decoded pictures of a page. Each is decoded once. Their total size is limited, as pages come from outside.</summary>
public sealed class PagePictures(IPictureDecoder? decoder)
{
    /// <summary>The maximum size of a picture file.</summary>
    public const int MostBytesOfFile = 4 << 20;

    private const long MostBytes = 64 << 20;

    /// <summary>The number of bytes that are uploaded to the graphics device in one step.</summary>
    private const int BytesPerStep = 1 << 18;

    private readonly Dictionary<string, MovingPicture> _pictures = [];
    private long _bytes;

    /// <summary>Finds a picture by its location. Pictures without animation have a single frame.</summary>
    public MovingPicture? Find(string? location) => location == null ? null : _pictures.GetValueOrDefault(location);

    /// <summary>Decodes a picture, unless that was already done. Can run on any thread, but not in parallel.</summary>
    /// <exception cref="InvalidDataException">The file is not a picture, or the pictures are too large.</exception>
    public void Decode(ImageConfig config)
    {
        if (config is not { Location: { } location, Data: { } file } || _pictures.ContainsKey(location) || decoder == null)
            return;

        if (DecodeFrames(config, file) is not { } picture)
            throw new InvalidDataException($"\"{location}\" is no picture, or a huge one.");

        // Disable mipmaps: creating them would take the device longer than the upload of the frame itself.
        foreach (var frame in picture.Frames)
            frame.Filter = TextureFilter.Linear;

        _pictures.Add(location, picture);
        _bytes += picture.Frames.Sum(static frame => (long)frame.Width * frame.Height * frame.BytesPerPixel);
        if (_bytes > MostBytes)
            throw new InvalidDataException($"The pictures of the page take more than {MostBytes >> 20} MB.");
    }

    /// <summary>Uploads the first visible frame of each picture to the graphics device, a small part in each frame of the game.</summary>
    public async Task Prepare(IRenderDevice device, CancellationToken cancellation)
    {
        var share = new FrameShare(cancellation);
        foreach (var picture in _pictures.Values)
            await Prepare(device, picture.Frames[Math.Min(1, picture.Frames.Count - 1)], share);
    }

    /// <summary>Uploads the other frames of animated pictures while the page is visible.</summary>
    public async Task PrepareRest(IRenderDevice device, CancellationToken cancellation)
    {
        var share = new FrameShare(cancellation);

        // More pictures may be decoded meanwhile.
        var pictures = _pictures.Values.Where(static picture => picture.Frames.Count > 1).ToArray();
        for (var i = 2; Array.Exists(pictures, picture => i <= picture.Frames.Count); i++)
        {
            foreach (var picture in pictures.Where(picture => i <= picture.Frames.Count))
                await Prepare(device, picture.Frames[i % picture.Frames.Count], share);
        }
    }

    /// <summary>Deletes all pictures. They must not be visible any more.</summary>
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
