/*
 * Checks that pictures from the web are kept once loaded but asked for again after a failure. The
 * test class is its own decoder, so the server can answer with any text.
 */
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Web;

namespace Game.Platform.Tests.Web;

[Trait("Starts", "servers")]
public sealed class WebPicturesTests : RuntimeTest, IPictureDecoder
{
    [Fact]
    public void Each_picture_is_fetched_once_and_a_missing_one_is_asked_for_again()
    {
        using var server = new LocalServer();
        // Has to be in place before the first Load, which decodes what it receives.
        Runtime.Set<IPictureDecoder>(this);
        server.Answers["/badge"] = "picture";
        Assert.Same(Load(server.Address + "/badge"), Load(server.Address + "/badge"));
        Assert.Null(Load(server.Address + "/hat"));
        server.Answers["/hat"] = "picture";
        Assert.NotNull(Load(server.Address + "/hat"));
        Assert.Null(Load("http://example.com/hat"));
        // One request for two loads of the badge, but two for the hat, since its first failure was
        // not kept.
        Assert.Equal(["/badge", "/hat", "/hat"], server.Asked);
    }

    /// <summary>
    /// Any file that is not empty counts as a picture.
    /// </summary>
    Texture2D? IPictureDecoder.Decode(byte[] file) => file.Length > 0 ? new Texture2D(1, 1) : null;
    MovingPicture? IPictureDecoder.DecodeFrames(byte[] file, long mostBytes) => null;

    private Sprite? Load(string address)
    {
        // Runs frames until the task is done, so reading Result does not block the main thread.
        var loading = Runtime.Get<WebPictures>().Load(address);
        Assert.True(SpinWait.SpinUntil(() => { Frames(1); return loading.IsCompleted; }, TimeSpan.FromSeconds(30)));
        return loading.Result;
    }
}
