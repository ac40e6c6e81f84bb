using Engine.Rendering;
using Engine.Ui;

namespace Engine.Desktop.Tests.Rendering;

public sealed class VectorArtTests
{
    [Fact]
    public void A_picture_that_comes_again_needs_no_more_room()
    {
        const string dot = """<svg viewBox="0 0 10 10"><circle cx="5" cy="5" r="5"/></svg>""";
        var art = new VectorArt();
        var (first, larger, again) = (art.Draw(dot, 64), art.Draw(dot, 128), art.Draw(dot, 64));
        Assert.Equal((first.Texture, first.Pixels), (again.Texture, again.Pixels));
        Assert.NotEqual(first.Pixels, larger.Pixels);
    }

    [Fact]
    public void Pictures_that_are_wanted_together_are_complete_when_anybody_looks()
    {
        var (art, sprites) = (new VectorArt(), new List<Sprite>());
        art.DrawTogether(() =>
        {
            foreach (var color in (string[])["#f00", "#0f0", "#00f"])
                sprites.Add(art.Draw($"""<svg viewBox="0 0 10 10"><rect width="10" height="10" fill="{color}"/></svg>""", 64));
        });
        sprites.Add(art.Draw("""<svg viewBox="0 0 10 10"><rect width="10" height="10" fill="#fff"/></svg>""", 64));
        Assert.Equal([new(255, 0, 0), new(0, 255, 0), new(0, 0, 255), new(255, 255, 255)], sprites.Select(static sprite => ((Texture2D)sprite.Texture!).GetPixel((int)sprite.Pixels.Center.X, (int)sprite.Pixels.Center.Y)));
    }
}
