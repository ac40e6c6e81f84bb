/*
 * Defines the style properties and derives their style sheet names, initial values and inheritance
 * from the enum members. CssParser finds members by name through TryFind and reaches neighbouring
 * ones by adding to a member, so the order of the enum is part of its contract. The switches below
 * also use ranges of members, which a member inserted in the wrong place would silently join.
 */
namespace Game.LiveOps.Pages;

/// <summary>The supported style properties. Style sheets write their names in kebab case.</summary>
public enum CssProperty
{
    BackgroundColor,
    BackgroundGradient,
    BackgroundGradientAngle,
    BackgroundImage,
    BackgroundImagePortrait,
    BackgroundImageLandscape,
    BackgroundPosition,
    BackgroundRepeat,
    /// <summary>
    /// Widths, styles and colours must stay three adjacent groups of four with equal side order,
    /// because CssParser.AddBorder computes one from another.
    /// </summary>
    BorderTopWidth,
    BorderRightWidth,
    BorderBottomWidth,
    BorderLeftWidth,
    BorderTopStyle,
    BorderRightStyle,
    BorderBottomStyle,
    BorderLeftStyle,
    BorderTopColor,
    BorderRightColor,
    BorderBottomColor,
    BorderLeftColor,
    BorderSpacing,
    BorderCollapse,
    Bottom,
    Color,
    Content,
    CornerRadius,
    /// <summary>
    /// The range from CornerRadius to CornerSwRadius shares the initial value "0".
    /// </summary>
    CornerNwRadius,
    CornerNeRadius,
    CornerSeRadius,
    CornerSwRadius,
    Direction,
    Display,
    EmptyCells,
    Float,
    /// <summary>
    /// All members from here to FontWeight are inherited.
    /// </summary>
    FontFamily,
    FontSize,
    FontStyle,
    FontVariant,
    FontWeight,
    Height,
    Left,
    /// <summary>
    /// All members from here to ListStyleType are inherited.
    /// </summary>
    LineHeight,
    ListStyle,
    ListStyleImage,
    ListStylePosition,
    ListStyleType,
    /// <summary>
    /// Margins and paddings are filled by counting up from the top member, so each group must keep
    /// the order top, right, bottom, left.
    /// </summary>
    MarginTop,
    MarginRight,
    MarginBottom,
    MarginLeft,
    MaxHeight,
    MaxWidth,
    Overflow,
    PaddingTop,
    PaddingRight,
    PaddingBottom,
    PaddingLeft,
    PageBreakInside,
    Position,
    Right,
    TextAlign,
    TextDecoration,
    TextIndent,
    /// <summary>
    /// CssParser.AddTextShadow counts through these twelve members in steps of three: X, Y and
    /// colour for each side.
    /// </summary>
    TextShadowTopX,
    TextShadowTopY,
    TextShadowTopColor,
    TextShadowRightX,
    TextShadowRightY,
    TextShadowRightColor,
    TextShadowBottomX,
    TextShadowBottomY,
    TextShadowBottomColor,
    TextShadowLeftX,
    TextShadowLeftY,
    TextShadowLeftColor,
    Top,
    Transform,
    VerticalAlign,
    Visibility,
    WhiteSpace,
    Width,
    WordBreak,
    WordSpacing,
}

/// <summary>The name and initial value of each <see cref="CssProperty"/>, and whether children inherit it.</summary>
public static class CssProperties
{
    /// <summary>
    /// Enum.GetValues sorts by value and the members count up from 0, so the numeric value of a
    /// property is its index here.
    /// </summary>
    internal static readonly string[] InitialValues = [.. Enum.GetValues<CssProperty>().Select(GetInitialValue)];
    internal static readonly CssProperty[] Inherited = [.. Enum.GetValues<CssProperty>().Where(IsInherited)];

    /// <summary>
    /// The names come from the members, so renaming a member also renames the property that style
    /// sheets must write.
    /// </summary>
    private static readonly Dictionary<string, CssProperty> ByName = Enum.GetValues<CssProperty>().ToDictionary(GetName);

    public static IReadOnlyCollection<string> Names => ByName.Keys;

    /// <summary>Finds a property by its exact name, such as "margin-left".</summary>
    public static bool TryFind(string name, out CssProperty property) => ByName.TryGetValue(name, out property);

    /// <summary>
    /// Each capital becomes a hyphen and a small letter: "MarginLeft" gives "-margin-left", and the
    /// range drops the first hyphen.
    /// </summary>
    private static string GetName(CssProperty property) =>
        string.Concat(property.ToString().Select(static letter => char.IsUpper(letter) ? $"-{char.ToLowerInvariant(letter)}" : letter.ToString()))[1..];

    /// <summary>
    /// Properties without a case start as an empty string, among them TextDecoration, Right, Bottom
    /// and the text shadows.
    /// </summary>
    private static string GetInitialValue(CssProperty property) => property switch
    {
        CssProperty.BackgroundColor => "transparent",
        CssProperty.BackgroundGradient or CssProperty.BackgroundImage or CssProperty.BackgroundImagePortrait or CssProperty.BackgroundImageLandscape => "none",
        CssProperty.BackgroundGradientAngle => "90",
        CssProperty.BackgroundPosition => "0% 0%",
        CssProperty.BackgroundRepeat => "repeat",
        >= CssProperty.BorderTopWidth and <= CssProperty.BorderLeftWidth => "medium",
        >= CssProperty.BorderTopStyle and <= CssProperty.BorderLeftStyle => "none",
        >= CssProperty.BorderTopColor and <= CssProperty.BorderLeftColor or CssProperty.Color => "black",
        CssProperty.BorderCollapse => "separate",
        >= CssProperty.CornerRadius and <= CssProperty.CornerSwRadius or CssProperty.BorderSpacing or CssProperty.TextIndent => "0",
        >= CssProperty.MarginTop and <= CssProperty.MarginLeft or >= CssProperty.PaddingTop and <= CssProperty.PaddingLeft => "0",
        CssProperty.Direction => "ltr",
        CssProperty.Display => "inline",
        CssProperty.EmptyCells => "show",
        CssProperty.Float or CssProperty.MaxHeight or CssProperty.MaxWidth => "none",
        CssProperty.FontFamily => "default",
        CssProperty.FontSize => "medium",
        CssProperty.Height or CssProperty.Width or CssProperty.Left or CssProperty.Top or CssProperty.PageBreakInside => "auto",
        CssProperty.ListStylePosition => "outside",
        CssProperty.ListStyleType => "disc",
        CssProperty.Overflow or CssProperty.Visibility => "visible",
        CssProperty.Position => "static",
        CssProperty.VerticalAlign => "baseline",
        CssProperty.Content or CssProperty.FontStyle or CssProperty.FontVariant or CssProperty.FontWeight or CssProperty.LineHeight => "normal",
        CssProperty.WhiteSpace or CssProperty.WordBreak or CssProperty.WordSpacing => "normal",
        _ => "",
    };

    /// <summary>
    /// "and" binds tighter than "or", so each pair of bounds forms one range. TextDecoration is
    /// absent because DomParser.ApplyStyles hands it down itself.
    /// </summary>
    private static bool IsInherited(CssProperty property) => property
        is CssProperty.BorderSpacing or CssProperty.BorderCollapse or CssProperty.Color or CssProperty.Direction or CssProperty.EmptyCells
        or >= CssProperty.FontFamily and <= CssProperty.FontWeight or >= CssProperty.LineHeight and <= CssProperty.ListStyleType
        or CssProperty.TextAlign or CssProperty.TextIndent or CssProperty.VerticalAlign or CssProperty.Visibility or CssProperty.WhiteSpace or CssProperty.WordBreak;
}
