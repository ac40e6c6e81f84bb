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
}
