/*
 * Walks the tree of CSS boxes from parent to child and builds a matching tree of elements. The
 * body box creates the page, and each later box becomes a text or a supported element that is
 * added to its parent or to the page itself. Sizes and positions are normalised to percentages
 * where possible, so that the renderer can resolve them against the parent. The page and the font
 * list stay in fields, so use a new builder for each page.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Game.LiveOps.Pages;

/// <summary>Converts the boxes of a page to elements for the renderer. There is no
/// text flow: an element without a position and size fills its parent.</summary>
/// <param name="screen">The size available for the page. Determines whether it is in portrait or landscape format.</param>
/// <param name="video">Receives the address of the page's video. A page can have only one.</param>
internal sealed partial class PopupConfigBuilder(Vector2 screen, VideoConfig video)
{
    /// <summary>The supported elements. Others are not displayed.</summary>
    public static readonly IReadOnlyList<string> Elements = ["div", "p", "h1", "h2", "h3", "h4", "h5", "s", "a", "button", "span", "timer", "img", "source"];

    /// <summary>
    /// A name is repeated when several texts share a font.
    /// </summary>
    private readonly List<string> _requiredFonts = [];
    /// <summary>
    /// A square screen counts as portrait.
    /// </summary>
    private readonly bool _isPortrait = screen.Y >= screen.X;
    /// <summary>
    /// Null until the body is reached; an element that comes before it ends in the exception of
    /// NoBody.
    /// </summary>
    private PopupConfig? _page;

    /// <summary>The font names that the texts use, in document order.</summary>
    public IReadOnlyList<string> RequiredFonts => _requiredFonts;

    /// <exception cref="InvalidDataException">The page has no body.</exception>
    /// <exception cref="FormatException">A position or size is not a number.</exception>
    public PopupConfig Build(CssBox root)
    {
        foreach (var box in root.Boxes)
            Build(box, null);

        return _page ?? throw NoBody();
    }

    private static InvalidDataException NoBody() => new("The page has no body.");

    private void Build(CssBox box, ObjectConfig? parent)
    {
        // Skips the whole subtree, so hidden texts request no fonts and a hidden video sets no
        // address.
        if (box.IsHidden)
            return;

        var config = box.HtmlTag == null ? BuildText(box, parent) : BuildElement(box);
        if (config != null)
            (parent?.Objects ?? (_page ?? throw NoBody()).Objects).Add(config);

        // Children get this box's own element as parent, even if it is null. That is how the
        // children of the body, which yields no element, land at the top level of the page.
        foreach (var child in box.Boxes)
            Build(child, config);
    }

    private static string OrElse(string value, string other) => string.IsNullOrWhiteSpace(value) ? other : value;

    private ObjectConfig? BuildText(CssBox box, ObjectConfig? parent)
    {
        // Drops the white space between tags, and text that has no element around it, such as text
        // directly in the body.
        if (parent == null || box.WordsText is not { } text || string.IsNullOrWhiteSpace(text))
            return null;

        var label = new LabelConfig { Text = text };
        // Must come first, because it creates the Font that the next statement changes.
        Style(label, box);
        (label.Font!.Bold, label.Font.Struck) = (box.ActualFont.Style == RFontStyle.Bold, box.IsStruck);
        _requiredFonts.Add(box.FontFamily);
        var config = new ObjectConfig();
        (config.Position.X, config.Position.Y, config.Size.Width, config.Size.Height) = ("0%", "0%", "100%", "100%");
        config.Components.Add(label);
        return config;
    }

    private ObjectConfig? BuildElement(CssBox box)
    {
        if (box.Is("body"))
            _page = new PopupConfig();

        // The body ends here too: it is not in the list, so it only creates the page.
        if (!Elements.Contains(box.HtmlTag!.Name))
            return null;

        var config = new ObjectConfig { TagName = box.HtmlTag.Name };
        Place(config, box);
        config.Rotation.Z = FindRotation(box.Transform);
        if (BuildImage(box) is { } image)
            config.Components.Add(image);

        if (BuildBehaviour(box) is { } behaviour)
            config.Components.Add(behaviour);

        return config;
    }

    /// <summary>
    /// Gives an element at most one behaviour; it is added after the image, if there is one.
    /// </summary>
    private ComponentConfig? BuildBehaviour(CssBox box) => box.HtmlTag!.Name switch
    {
        "a" or "button" => BuildButton(box),
        "span" or "timer" => BuildTimer(box),
        "source" when box.GetAttribute("type").Contains("video") => BuildVideo(box),
        _ => null,
    };

    private void Place(ObjectConfig config, CssBox box)
    {
        // The order matters: sizes and positions are written first, PlaceFreely then reads and
        // replaces them, and Fit works on the final position.
        var size = config.Size;
        size.Width = box.Width == "auto" ? "100%" : box.Width;
        size.Height = box.Height == "auto" ? "100%" : box.Height;
        size.MaxWidth = box.MaxWidth == "none" ? null : box.MaxWidth;
        size.MaxHeight = box.MaxHeight == "none" ? null : box.MaxHeight;
        config.Position.X = box.Left == "auto" ? null : box.Left;
        config.Position.Y = box.Top == "auto" ? null : box.Top;
        // Only boxes that are not absolute get an alignment, because PagePlace.FindCorner lets
        // "middle" and "center" override the position.
        if (box.Position == "absolute")
            PlaceFreely(config, box);
        else
            (config.HorizontalAlign, config.VerticalAlign) = (box.TextAlign, box.VerticalAlign);

        // Shrink the element so that it does not extend beyond its parent.
        var (place, room) = (config.Position.GetPosition(), size.GetSize((int)screen.X, (int)screen.Y));
        // With a left of 20% and a width of 100%, the sum is over 1 and the width becomes 80%. An
        // axis without a position counts as -1, so a width of 100% stays as it is.
        size.Width = Fit(size.Width, place.X, room.X);
        size.Height = Fit(size.Height, place.Y, room.Y);
    }

    private void PlaceFreely(ObjectConfig config, CssBox box)
    {
        var (position, size) = (config.Position, config.Size);
        // Zero on all four sides stretches the element over its parent, whatever size it was
        // given.
        if (box is { Top: "0", Left: "0", Right: "0", Bottom: "0" })
        {
            (position.X, position.Y, size.Width, size.Height) = ("0%", "0%", "100%", "100%");
            return;
        }

        var room = size.GetSize((int)screen.X, (int)screen.Y);
        position.X = PlaceFreely(position.X, box.Left, box.Right, FindShare(room.X, screen.X));
        position.Y = PlaceFreely(position.Y, box.Top, box.Bottom, FindShare(room.Y, screen.Y));
    }

    /// <summary>The position on one axis: from the distance to the far side, or centred if both distances are 0.</summary>
    private static string? PlaceFreely(string? position, string near, string far, float share)
    {
        // A share of 0.4 leaves 0.6, half of it on each side, so the position is 30%.
        if (near == "0" && far == "0")
            return Percent((1 - share) / 2);

        // The far side counts only if the near one is "auto": a right of 10% and a width of 30%
        // give a left of 60%. Otherwise the near distance stays.
        return near == "auto" && far is not "auto" && !string.IsNullOrWhiteSpace(far) ? Percent(1 - (new PositionConfig { X = far }.GetPosition().X + share)) : position;
    }

    /// <summary>
    /// Fixed lengths are in pixels and are divided by the screen's size: 50vw is a share of 0.5.
    /// </summary>
    private static float FindShare(SizeLength length, float screen) => length.Type == LengthType.Fixed ? length.Length / screen : length.Length;

    /// <summary>
    /// Fixed, unknown and zero lengths keep their text.
    /// </summary>
    private static string? Fit(string? size, float start, SizeLength length) =>
        length is { Type: LengthType.Percentage, Length: > 0 } ? Percent(start + length.Length > 1 ? 1 - start : length.Length) : size;

    /// <summary>
    /// The sign is required: SizeConfig treats a number without a unit as unknown.
    /// </summary>
    private static string Percent(float fraction) => (fraction * 100).ToString(CultureInfo.InvariantCulture) + "%";

    private ImageConfig? BuildImage(CssBox box)
    {
        var oriented = _isPortrait ? box.BackgroundImagePortrait : box.BackgroundImageLandscape;
        // The general background wins over the one for the screen's orientation, and both win over
        // the src of an img.
        var background = IsSet(box.BackgroundImage) ? box.BackgroundImage : IsSet(oriented) ? oriented : null;
        if (background == null && !box.Is("img"))
            return null;

        var location = background ?? box.Src;
        // Selects the decoding in PagePictures: a GifConfig can have many frames, other pictures
        // get one.
        var isMoving = Path.GetExtension(location) == ".gif";
        var config = isMoving ? new GifConfig() : new ImageConfig();
        (config.Location, config.KeepRatio) = (location, box.Height == "auto");
        return config;

        static bool IsSet(string image) => !string.IsNullOrWhiteSpace(image) && image != "none";
    }

    private static ButtonConfig BuildButton(CssBox box)
    {
        var config = new ButtonConfig { Disabled = box.Disabled, Name = box.HasAttribute("id") ? box.GetAttribute("id") : null };
        // "https" matches as well. Other links are passed on as game events, and without a link
        // both values stay unset.
        if (!string.IsNullOrWhiteSpace(box.HrefLink))
            (config.Event, config.Action) = (box.HrefLink, box.HrefLink.StartsWith("http", StringComparison.Ordinal) ? "url" : "event");

        return config;
    }

    private static TimerConfig? BuildTimer(CssBox box)
    {
        // An ordinary span fails this test and gets no component, but its child texts are still
        // built.
        if (!box.HasAttribute("class") || !box.HtmlTag!.Attributes.Values.Contains("timer") || !box.HasAttribute("enddatetime"))
            return null;

        var config = new TimerConfig { Text = " ", EndDateTime = box.GetAttribute("enddatetime") };
        Style(config, box);
        return config;
    }

    private VideoConfig BuildVideo(CssBox box)
    {
        // Fills the instance given to the constructor instead of a new one, so whoever holds it
        // sees the address. A later video replaces an earlier one.
        video.Url = box.Src;
        return video;
    }

    private static void Style(LabelConfig label, CssBox box)
    {
        label.Font = new FontConfig { Size = (float)box.ActualFont.Size, Family = box.FontFamily, Color = box.Color };
        label.HorizontalAlignment = OrElse(box.TextAlign, "left");
        // "baseline", the default of CSS, becomes "top" because PageText knows only top, middle
        // and bottom.
        label.VerticalAlignment = box.VerticalAlign == "baseline" ? "top" : OrElse(box.VerticalAlign, "top");
        if (box.TextShadows is { } shadow)
            label.TextShadow = new TextShadowConfig { Outline = shadow.Outline, Color = shadow.Color, Size = new SizeConfig { Width = Number(shadow.Size.X), Height = Number(shadow.Size.Y) } };

        static string Number(float size) => size.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The rotation in degrees, counter-clockwise. Only whole numbers are supported; signs and decimal points are ignored.</summary>
    private static float FindRotation(string transform) =>
        transform.Contains("rotate") && transform.Contains("deg") && float.TryParse(NoDigits.Replace(transform, ""), NumberStyles.None, CultureInfo.InvariantCulture, out var degrees) ? -degrees : 0;

    /// <summary>
    /// "rotate(15deg)" is reduced to "15" and gives -15, as CSS turns clockwise. If no digits
    /// remain, parsing fails and the rotation is 0.
    /// </summary>
    [GeneratedRegex("[^0-9]+")]
    private static partial Regex NoDigits { get; }
}
