/*
 * Caches the task of each download rather than its picture, so that callers who ask for an address
 * while it loads share one request.
 */
using Engine.Ui;

namespace Game.Platform.Web;

/// <summary>Downloads pictures and caches them.</summary>
public sealed partial class WebPictures
{
    private const int TimeoutSeconds = 30;
    private const int MostBytes = 1 << 23;

    private readonly Dictionary<string, Task<Sprite?>> _pictures = [];

    [Dependency] private partial IPictureDecoder? Decoder { get; }

    /// <summary>Returns the picture at an address. None if the download fails or would not be private.</summary>
    public Task<Sprite?> Load(string address)
    {
        // A finished download without a picture is started again on the next call; one still
        // running is not.
        if (!_pictures.TryGetValue(address, out var picture) || picture is { IsCompletedSuccessfully: true, Result: null })
            _pictures[address] = picture = Fetch(address);

        return picture;
    }

    private async Task<Sprite?> Fetch(string address)
    {
        // Without a decoder nothing is requested.
        if (Decoder is not { } decoder)
            return null;

        var answer = await new WebRequest(HttpMethod.Get, address) { TimeoutSeconds = TimeoutSeconds, MostBytes = MostBytes, Allows = SecureNetworking.IsPrivate }.Send();
        // Decoding runs on the thread pool, so a large picture does not hold up the caller.
        var texture = answer.Result == WebResult.Success ? await Task.Run(() => decoder.Decode(answer.Body)) : null;
        return texture.Exists() ? Sprite.Of(texture) : null;
    }
}
