/*
 * Holds the style of one box as texts indexed by CssProperty, and derives the font and the text
 * shadow from them. Values are written through the indexer, which converts font sizes and spreads
 * a corner radius over the four corners; InheritStyle instead copies the parent's stored texts
 * directly. Fonts depend on the chain of parents, because a relative size needs the parent's
 * ActualFont, which is computed once and kept. The font properties of a parent must therefore be
 * final before its children get theirs.
 */
using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>The computed style of a box: its properties as texts, and values that depend on several of them.</summary>
public abstract class CssBoxProperties
{
    private const double MediumSize = 11;

    /// <summary>
    /// Each box has its own copy of the initial values, so setting a property does not change other
    /// boxes.
    /// </summary>
    private readonly string[] _values = [.. CssProperties.InitialValues];
    private readonly CssBoxProperties? _parent;
    private readonly CssValueParser _valueParser;

    private protected CssBoxProperties(CssBoxProperties? parent, CssValueParser valueParser)
    {
        _parent = parent;
        _valueParser = valueParser;
    }

    public string BackgroundImage => this[CssProperty.BackgroundImage];
    public string BackgroundImagePortrait => this[CssProperty.BackgroundImagePortrait];
    public string BackgroundImageLandscape => this[CssProperty.BackgroundImageLandscape];
    public string Bottom => this[CssProperty.Bottom];
    public string Color => this[CssProperty.Color];
    public string Display => this[CssProperty.Display];
    public string FontFamily => this[CssProperty.FontFamily];
    public string Height => this[CssProperty.Height];
    public string Left => this[CssProperty.Left];
    public string MaxHeight => this[CssProperty.MaxHeight];
    public string MaxWidth => this[CssProperty.MaxWidth];
    public string Position => this[CssProperty.Position];
    public string Right => this[CssProperty.Right];
    public string TextAlign => this[CssProperty.TextAlign];
    public string Top => this[CssProperty.Top];
    public string Transform => this[CssProperty.Transform];
    public string VerticalAlign => this[CssProperty.VerticalAlign];
    public string WhiteSpace => this[CssProperty.WhiteSpace];
    public string Width => this[CssProperty.Width];

    /// <summary>True if a line goes through the box's text, as through an old price.</summary>
    public bool IsStruck => this[CssProperty.TextDecoration].Contains("line-through", StringComparison.Ordinal);

    /// <summary>The font of the box's text. Computed at the first access; later changes of the style have no effect on it.</summary>
    public RFont ActualFont => field ??= FindFont();

    /// <summary>The shadow of the box's text, or the nearest ancestor's; null if there is none.</summary>
    public RTextShadow? TextShadows
    {
        get
        {
            for (var box = this; box != null; box = box._parent)
            {
                if (box.FindShadow() is { } shadow)
                    return shadow;
            }

            return null;
        }
    }

    /// <summary>A property's value as text; empty for one that was never set and has no initial value.</summary>
    public string this[CssProperty property]
    {
        get => _values[(int)property];
        set
        {
            switch (property)
            {
                case CssProperty.FontSize:
                    value = GetFontSize(value);
                    break;
                case CssProperty.CornerRadius:
                    SetCorners(CssLength.FindAll(value));
                    break;
            }

            _values[(int)property] = value;
        }
    }

    /// <summary>Copies the inherited properties from the parent.</summary>
    internal void InheritStyle()
    {
        if (_parent == null)
            return;

        // Overwrites what the box already has for these properties, so it must run before the
        // box's own rules are applied. The setter is bypassed: a size already converted from ems
        // arrives in points and is not scaled again.
        foreach (var property in CssProperties.Inherited)
            _values[(int)property] = _parent._values[(int)property];
    }

    /// <summary>
    /// Null leaves that part of the borders as it is. The loop relies on the order of CssProperty:
    /// for style, width and color alike, the members of the four sides must follow one another,
    /// starting with the top.
    /// </summary>
    internal void SetAllBorders(string? style, string? width, string? color)
    {
        for (var side = 0; side < 4; side++)
        {
            if (style != null)
                this[CssProperty.BorderTopStyle + side] = style;

            if (width != null)
                this[CssProperty.BorderTopWidth + side] = width;

            if (color != null)
                this[CssProperty.BorderTopColor + side] = color;
        }
    }

    // Only lengths are converted. Words such as "large" are resolved with the font.
    private string GetFontSize(string value)
    {
        if (CssLength.FindAll(value) is not [var text, ..])
            return value;

        var length = new CssLength(text);
        if (length.HasError)
            return "medium";

        // With a parent font of 11 points, "2em" is stored as "22pt". Reading the parent's
        // ActualFont also fixes that font for good. Without a parent the ems are kept, and
        // FindFont resolves them against MediumSize.
        return length.Unit == CssUnit.Ems && _parent != null ? length.ConvertEmToPoints(_parent.ActualFont.Size).ToString() : length.ToString();
    }

    private void SetCorners(List<string> radii)
    {
        // One radius applies to all corners. Of two, as in "4px 8px", NE and NW get 4px, SE and SW
        // get 8px. A corner that ends up with null keeps its earlier value.
        var (ne, nw, se, sw) = radii switch
        {
            [var all] => (all, all, all, all),
            [var top, var bottom] => (top, top, bottom, bottom),
            [var first, var second, var third] => (first, second, third, null),
            [var first, var second, var third, var fourth] => (first, second, third, fourth),
            _ => (null, null, null, null),
        };
        Set(CssProperty.CornerNeRadius, ne);
        Set(CssProperty.CornerNwRadius, nw);
        Set(CssProperty.CornerSeRadius, se);
        Set(CssProperty.CornerSwRadius, sw);

        void Set(CssProperty corner, string? radius)
        {
            if (radius != null)
                this[corner] = radius;
        }
    }

    private RFont FindFont()
    {
        var parentSize = _parent?.ActualFont.Size ?? MediumSize;
        var text = this[CssProperty.FontSize];
        var size = text switch
        {
            "" or "medium" => MediumSize,
            "xx-small" => 7,
            "x-small" => 8,
            "small" => 9,
            "large" => 13,
            "x-large" => 14,
            "xx-large" => 15,
            "smaller" => parentSize - 2,
            "larger" => parentSize + 2,
            _ => _valueParser.ParseLength(text, parentSize, parentSize, fontAdjust: true, returnPoints: true),
        };
        var style = this[CssProperty.FontStyle] is "italic" or "oblique" ? RFontStyle.Italic : RFontStyle.Regular;
        if (this[CssProperty.FontWeight] is not ("normal" or "lighter" or "inherit" or ""))
            style |= RFontStyle.Bold;

        // Sizes of 1 or less are replaced: "smaller" under a parent of 3 points gives 1, so the
        // font gets 11.
        return new RFont(FontFamily, size > 1 ? size : MediumSize, style);
    }

    private RTextShadow? FindShadow()
    {
        ReadOnlySpan<CssProperty> sides = [CssProperty.TextShadowTopX, CssProperty.TextShadowRightX, CssProperty.TextShadowBottomX, CssProperty.TextShadowLeftX];
        var color = this[CssProperty.TextShadowTopColor];
        // The color of the top side decides whether the box has a shadow of its own, and it is
        // used for the whole shadow.
        if (string.IsNullOrWhiteSpace(color))
            return null;

        var widest = 0f;
        foreach (var side in sides)
        {
            // One side without this value is enough to end the search. The shadow then takes the
            // offset of the top side, and what was measured so far is dropped.
            if (string.IsNullOrWhiteSpace(this[side + 2]))
                return new RTextShadow(false, color, GetOffset(CssProperty.TextShadowTopX));

            var offset = GetOffset(side);
            widest = Math.Max(widest, Math.Max(offset.X, offset.Y));
        }

        // The search starts at 0, so negative offsets do not count: (2, 0), (0, 2), (-2, 0) and
        // (0, -2) give 2 on both axes.
        return new RTextShadow(true, color, new Vector2(widest));
    }

    /// <summary>
    /// Needs the Y member to come directly after the X member in CssProperty.
    /// </summary>
    private Vector2 GetOffset(CssProperty side) => new(CssValueParser.ParseOffset(this[side]), CssValueParser.ParseOffset(this[side + 1]));
}
