using System.Runtime.CompilerServices;
using Engine.Rendering;

namespace Engine.Desktop.Tests.Rendering;

public sealed class VectorArtTests
{
    /// <summary>Each picture of this size has a page for itself.</summary>
    private const int WholePage = 2000;

    private readonly VectorArt _art = new();

    [Fact]
    public void A_picture_that_comes_again_needs_no_more_room()
    {
        var (first, larger, again) = (_art.Draw(Disc("red"), 64), _art.Draw(Disc("red"), 128), _art.Draw(Disc("red"), 64));
        Assert.Equal((first.Texture, first.Pixels), (again.Texture, again.Pixels));
        Assert.NotEqual(first.Pixels, larger.Pixels);
    }

    [Fact]
    public void Pictures_that_nobody_shows_give_way_to_others_and_come_back()
    {
        var shown = _art.Draw(Disc("red"), WholePage);
        var old = Forget("lime");
        Forget("blue");
        Forget("white");
        GC.Collect();
        Assert.False(old.IsAlive);
        Assert.Same(shown.Texture, _art.Draw(Disc("red"), WholePage).Texture);
        Assert.Equal(new Color32(0, 255, 0), ((Texture2D)_art.Draw(Disc("lime"), WholePage).Texture!).GetPixel(WholePage / 2, WholePage / 2));
    }

    private static string Disc(string color) => $"""<svg viewBox="0 0 10 10"><circle cx="5" cy="5" r="5" fill="{color}"/></svg>""";

    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference Forget(string color) => new(_art.Draw(Disc(color), WholePage).Texture);
}
