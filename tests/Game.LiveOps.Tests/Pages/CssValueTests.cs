/*
 * Checks how single CSS values are read: lengths into pixels or points, colours into Color32, and
 * CssLength as a number with its unit. CssValueParser needs the canvas size for vw and vh and an
 * adapter for colour names, and the shared Values has no adapter. Invalid input is reported by
 * false, by 0 or by HasError, not by an exception.
 */
using System.Numerics;
using Game.LiveOps.Pages;

namespace Game.LiveOps.Tests.Pages;

public sealed class CssValueTests
{
    private static readonly CssValueParser Values = new(null, new Vector2(1080, 2340));

    /// <summary>
    /// A bare number is no reliable length: 100 passes, while 10 and 5 do not.
    /// </summary>
    [Theory]
    [InlineData("10", false)]
    [InlineData("5", false)]
    [InlineData("100", true)]
    [InlineData("10px", true)]
    [InlineData("50%", true)]
    [InlineData("1.5em", true)]
    [InlineData("wide", false)]
    public void A_length_has_a_number_before_its_unit(string value, bool isValid) => Assert.Equal(isValid, CssValueParser.IsValidLength(value));

    /// <summary>
    /// One vw is a whole number of pixels: 1080 / 100 is cut to 10, so 50vw gives 500 and not 540,
    /// and likewise one vh is 23. An ex is half an em. The odd digits for 12pt come from a factor
    /// of 4/3 in single precision, and the nine decimals compared here would expose a change to
    /// double.
    /// </summary>
    [Theory]
    [InlineData("50vw", 500)]
    [InlineData("10vh", 230)]
    [InlineData("12pt", 16.000000476837158)]
    [InlineData("12px", 12)]
    [InlineData("2ex", 10)]
    [InlineData("1in", 96)]
    [InlineData("50%", 100)]
    [InlineData("12", 0)]
    [InlineData("abc", 0)]
    [InlineData("", 0)]
    public void Lengths_become_pixels(string length, double pixels) => Assert.Equal(pixels, Values.ParseLength(length, hundredPercent: 200, emFactor: 10), 9);

    [Fact]
    public void Lengths_become_points_for_fonts_and_a_number_may_have_a_unit_by_default()
    {
        // 12 pixels at 96 to the inch are 9 points at 72 to the inch; a value already in points
        // stays as it is.
        Assert.Equal(9, Values.ParseLength("12px", 0, 0, fontAdjust: true, returnPoints: true));
        Assert.Equal(12, Values.ParseLength("12pt", 0, 0, fontAdjust: true, returnPoints: true));
        // The default unit applies because the text has none: 12 em of 10 pixels each.
        Assert.Equal(120, Values.ParseLength("12", 0, 10, "em"));
        // A canvas narrower than 100 makes one vw 0 pixels, since the fraction is cut off.
        Assert.Equal(0, new CssValueParser(null, new Vector2(99, 99)).ParseLength("1vw", 0, 0));
    }

    /// <summary>
    /// Alpha is a whole number up to 255 like the other channels, so 0.5 is read as 0 and not as
    /// half.
    /// </summary>
    [Theory]
    [InlineData("#f00", 255, 0, 0, 255)]
    [InlineData("#FF8000", 255, 128, 0, 255)]
    [InlineData("rgb(255, 0, 7)", 255, 0, 7, 255)]
    [InlineData("rgba(1, 2, 3, 128)", 1, 2, 3, 128)]
    [InlineData("rgba(0, 0, 0, 0.5)", 0, 0, 0, 0)]
    [InlineData("tomato", 255, 99, 71, 255)]
    public void Colours_are_read(string value, byte red, byte green, byte blue, byte alpha)
    {
        Assert.True(new CssValueParser(new Tomatoes(), default).TryGetColor(value, out var color));
        Assert.Equal(new Color32(red, green, blue, alpha), color);
    }

    /// <summary>
    /// Hex colours need three or six digits, and a channel may not exceed 255. The name "red" fails
    /// here because Values has no adapter to ask.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("#")]
    [InlineData("#ff00")]
    [InlineData("#ggg")]
    [InlineData("rgb(1,2,3)")]
    [InlineData("rgb(256, 0, 0)")]
    [InlineData("rgb(1, 2, 3")]
    [InlineData("rgb(11111111)")]
    [InlineData("red")]
    public void Anything_else_is_no_colour(string value) => Assert.False(Values.IsColorValid(value));

    [Theory]
    [InlineData("1.5em", 1.5, CssUnit.Ems, "1.5em")]
    [InlineData("-3px", -3, CssUnit.Pixels, "-3px")]
    [InlineData("50%", 0.5, CssUnit.None, "0.5%")]
    [InlineData("0", 0, CssUnit.None, "0")]
    public void Lengths_know_their_unit(string text, double number, CssUnit unit, string back)
    {
        // A percentage is kept as a fraction, 50% as 0.5, and its text is written from that
        // fraction, so it does not read back as the same length. Zero is accepted without a unit.
        var length = new CssLength(text);
        Assert.Equal((number, unit, back, false), (length.Number, length.Unit, length.ToString(), length.HasError));
    }

    /// <summary>
    /// CssLength knows fewer units than ParseLength: 10vw is an error here, though the parser turns
    /// vw into pixels.
    /// </summary>
    [Theory]
    [InlineData("10")]
    [InlineData("10vw")]
    [InlineData("widepx")]
    public void What_is_no_length_says_so(string text) => Assert.True(new CssLength(text) is { HasError: true } length && length.ToString() == "");

    /// <summary>
    /// 1.17 times 11 is 12.87, which is written with one decimal.
    /// </summary>
    [Fact]
    public void Ems_are_measured_by_a_font() => Assert.Equal("12.9pt", new CssLength("1.17em").ConvertEmToPoints(11).ToString());

    private sealed class Tomatoes : RAdapter
    {
        /// <summary>
        /// The default colour marks a name as unknown.
        /// </summary>
        public override Color32 GetColor(string colorName) => colorName == "tomato" ? new Color32(255, 99, 71) : default;
    }
}
