/*
 * Draws small SVG pictures and checks the place and pixels of the resulting sprites in their
 * textures. The tests cover single drawing, drawing in a group, drawing ahead in tasks, and
 * pictures that refer to a file. Draw supplies a picture that is red on the left and blue on the
 * right, so one look at two corners tells the sides apart.
 */
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Desktop.Tests.Rendering;

public sealed class VectorArtTests
{
    private readonly VectorArt _art = new();

    /// <summary>
    /// The longer side becomes 64 and the ratio is kept, so 10 by 5 gives 64 by 32. At that scale
    /// 100 by 1 would be only 0.64 high, and 100 by 1 is expected instead.
    /// </summary>
    [Theory]
    [InlineData("0 0 10 10", 64, 64)]
    [InlineData("0 0 10 5", 64, 32)]
    [InlineData("0 0 100 1", 100, 1)]
    [InlineData("-5 -5 10 10", 64, 64)]
    public void A_picture_stands_upright_in_its_place(string view, int width, int height)
    {
        var sprite = Draw(view);
        Assert.Equal((width, height), ((int)sprite.Pixels.Width, (int)sprite.Pixels.Height));
        var (left, bottom) = ((int)sprite.Pixels.X, (int)sprite.Pixels.Y);
        var texture = (Texture2D)sprite.Texture!;
        // Rows count upwards, so bottom + height - 1 is the top row.
        Assert.Equal((new Color32(255, 0, 0), new Color32(0, 0, 255)), (texture.GetPixel(left, bottom + height - 1), texture.GetPixel(left + width - 1, bottom + height - 1)));
        // The pixels just outside the left and bottom edges must be transparent, so the place
        // cannot start at the texture's edge.
        Assert.Equal((0, 0), (texture.GetPixel(left - 1, bottom).A, texture.GetPixel(left, bottom - 1).A));
    }

    [Fact]
    public void Pictures_that_are_drawn_together_have_their_places_before_their_pixels()
    {
        Sprite? first = null, second = null;
        _art.DrawTogether(() =>
        {
            (first, second) = (Draw("0 0 10 10"), Draw("0 0 20 10"));
            // Within the action the sprite already has a place to look up, but the pixel there is
            // still empty. Both are filled once DrawTogether returns.
            Assert.Equal(0, Middle(first).A);
        });
        Assert.Equal((255, 255), (Middle(first!).A, Middle(second!).A));

        static Color32 Middle(Sprite sprite) => ((Texture2D)sprite.Texture!).GetPixel((int)sprite.Pixels.Center.X, (int)sprite.Pixels.Center.Y);
    }

    [Fact]
    public async Task Pictures_of_other_cores_look_like_those_of_this_one()
    {
        // Widths run from 10 to 80 at a constant height of 40, so the pictures differ in shape as
        // well as in radius.
        string[] pictures = [.. Enumerable.Range(1, 8).Select(static width => $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width * 10} 40"><circle cx="20" cy="20" r="{width * 2}" fill="#0f0"/></svg>""")];
        // WhenAll returns results in the order of the pictures, whichever finishes first, so Zip
        // pairs them correctly.
        var ahead = await Task.WhenAll(pictures.Select(picture => _art.DrawAhead(picture, 32)));
        Assert.All(pictures.Zip(ahead), pair =>
        {
            var (expected, drawn) = (_art.Draw(pair.First, 32), pair.Second()!);
            Assert.Equal(expected.Pixels, drawn.Pixels);
            Assert.Equal(((Texture2D)expected.Texture!).Pixels, ((Texture2D)drawn.Texture!).Pixels);
        });
    }

    [Theory]
    [InlineData("""<image width="8" height="8" href="{0}"/>""")]
    [InlineData("""<use href="{0}#red"/>""")]
    public void A_picture_shows_no_other_file(string content)
    {
        var file = Path.ChangeExtension(Path.GetTempPath() + Guid.NewGuid(), ".svg");
        File.WriteAllText(file, Frame("""<rect id="red" width="8" height="8" fill="#f00"/>"""));
        var sprite = _art.Draw(Frame(string.Format(null, content, new Uri(file))), 64);
        // Deleted before the assertion, so that a failing test leaves no file behind.
        File.Delete(file);
        Assert.NotEqual(new Color32(255, 0, 0), ((Texture2D)sprite.Texture!).GetPixel((int)sprite.Pixels.Center.X, (int)sprite.Pixels.Center.Y));

        static string Frame(string content) => $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8">{content}</svg>""";
    }

    /// <summary>Draws a part of a red picture with a blue right half.</summary>
    private Sprite Draw(string view)
    {
        // The blue part starts at half the width, for "-5 -5 10 10" at 0. It runs past the view on
        // the right, where it is cut off.
        var box = view.Split(' ').Select(int.Parse).ToArray();
        return _art.Draw($"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="{view}">
              <rect x="{box[0]}" y="{box[1]}" width="{box[2]}" height="{box[3]}" fill="#f00"/>
              <rect x="{box[0] + box[2] / 2}" y="{box[1]}" width="{box[2]}" height="{box[3]}" fill="#00f"/>
            </svg>
            """, 64);
    }
}
