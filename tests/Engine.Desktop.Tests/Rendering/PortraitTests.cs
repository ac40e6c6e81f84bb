/*
 * Checks that a portrait is drawn only while the cache holds no picture of it, and is read from
 * there later. Show starts a fresh runtime on the shared cache folder each time, so that folder is
 * all that carries over between starts. The first call has to come before the others, since it
 * fills the folder.
 */
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;

namespace Engine.Desktop.Tests.Rendering;

/// <summary>Portraits are the first thing that the game shows. From its second start on, they must be there at once.</summary>
public sealed class PortraitTests : IDisposable
{
    private readonly DirectoryInfo _cache = Directory.CreateTempSubdirectory("portraits");

    public PortraitTests() => ContentTypes.Include(typeof(AnimalSkeleton).Assembly);

    /// <summary>
    /// Looks at the disk anew on each use and gives an empty array while the folder is missing, so
    /// Show can poll it early.
    /// </summary>
    private FileInfo[] Kept => new DirectoryInfo(Path.Combine(_cache.FullName, "pictures")) is { Exists: true } folder ? folder.GetFiles("Frog-*") : [];

    public void Dispose() => _cache.Delete(recursive: true);

    [Fact]
    public void A_portrait_is_taken_once_and_read_from_then_on()
    {
        var taken = Show(isAtHand: false);
        Assert.Contains(taken, static part => part > 0);
        Assert.Equal(taken, Show(isAtHand: true));

        // Only seven bytes remain of the one kept file. The portrait must still count as at hand
        // and show the first pixels.
        File.WriteAllBytes(Assert.Single(Kept).FullName, [128, 1, 0, 0, 1, 2, 3]);
        Assert.Equal(taken, Show(isAtHand: true));
        Assert.Equal(taken, Show(isAtHand: true));
    }

    /// <summary>Starts a runtime that shows a portrait, and returns its pixels.</summary>
    private byte[] Show(bool isAtHand)
    {
        using var runtime = new Runtime(new RuntimeOptions { ContentFolder = ContentFolder.Find("content"), CacheFolder = _cache.FullName, Headless = false });
        using var scope = runtime.Enter();
        using var window = new DesktopWindow(new WindowOptions { Width = 64, Height = 64, Offscreen = true });
        window.RefreshScreen(runtime);
        var device = new GlRenderDevice(DesktopWindow.FindFunction);
        runtime.Set<IRenderDevice>(device);
        var portrait = runtime.Get<AssetDatabase>().Load<Sprite>("Frog/Portrait")!;
        Assert.Equal(isAtHand, portrait.IsAtHand);

        var shown = portrait.Texture;
        if (shown is Texture2D read)
            return read.Pixels.ToArray();

        var pixels = device.ReadPixels(Assert.IsType<RenderTexture>(shown));
        // Frames go on until the file exceeds 1000 bytes, because the next start expects it. The
        // seven damaged bytes do not satisfy this.
        Patience.Until(() => Kept is [{ Exists: true, Length: > 1000 }], () => runtime.Frame(1 / 60.0));

        return pixels;
    }
}
