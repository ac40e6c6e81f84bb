using Engine.Ui;

namespace Game.Platform.Web;

/// <summary>Fetches pictures from the web, each once.</summary>
public sealed partial class WebPictures
{
    private const int TimeoutSeconds = 30;
    private const int MostBytes = 1 << 23;

    private readonly Dictionary<string, Task<Sprite?>> _pictures = [];

    [Dependency] private partial IPictureDecoder? Decoder { get; }

    /// <summary>The picture at an address; none if there is no way to get it that nobody can listen to.</summary>
    public Task<Sprite?> Load(string address)
    {
        if (!_pictures.TryGetValue(address, out var picture) || picture is { IsCompletedSuccessfully: true, Result: null })
            _pictures[address] = picture = Fetch(address);

        return picture;
    }

    private async Task<Sprite?> Fetch(string address)
    {
        if (Decoder is not { } decoder)
            return null;

        var answer = await new WebRequest(HttpMethod.Get, address) { TimeoutSeconds = TimeoutSeconds, MostBytes = MostBytes, Allows = SecureNetworking.IsPrivate }.Send();
        var texture = answer.Result == WebResult.Success ? await Task.Run(() => decoder.Decode(answer.Body)) : null;
        return texture.Exists() ? Sprite.Of(texture) : null;
    }
}
