/*
 * Builds the box tree of an HTML page and gives each box its final style values. GenerateCssTree
 * parses the page, adds the page's own "style" sheets to the given rules, and then ApplyStyles
 * walks the tree from the root down. Each element first inherits, then takes matching rules, HTML
 * attributes and its "style" attribute, where later values overwrite earlier ones. Parents must be
 * finished before their children, since "inherit", text decoration and table attributes all pass
 * values downwards.
 */
using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>Parses an HTML page into a tree of boxes with computed styles. Popups and inbox both use it.</summary>
public sealed class DomParser(CssParser cssParser)
{
    // The game's own pages need a few thousand comparisons. Beyond this limit, rules with ancestor conditions are ignored, so that no page can block
    // the game.
    private const int MostComparisons = 1_000_000;

    /// <summary>
    /// Counts the ancestor tests for the current page. As it belongs to the instance, one instance
    /// must not parse two pages at the same time; Read creates a new one for each call.
    /// </summary>
    private int _comparisons;

    /// <summary>Parses a page for a screen of the given size in pixels. Thread-safe. Never fails, whatever the page contains.</summary>
    /// <param name="adapter">Resolves colour names; null if pages may not use them.</param>
    public static CssBox Read(string html, Vector2 canvas, RAdapter? adapter = null) =>
        new DomParser(new CssParser(adapter, canvas)).GenerateCssTree(html, CssData.Parse(null, DefaultStyleSheet.Text, canvas), canvas.Y < canvas.X ? "landscape" : "portrait");

    /// <param name="cssData">The rules that apply before the page's own. They are not changed.</param>
    /// <param name="media">"portrait" or "landscape".</param>
    public CssBox GenerateCssTree(string html, CssData cssData, string media)
    {
        _comparisons = 0;
        var root = HtmlParser.ParseDocument(html, cssParser.ValueParser);
        var sheets = new List<string>();
        // All sheets are collected before any box is styled, so a "style" element also affects the
        // elements in front of it.
        FindStyleSheets(root, sheets);
        // The caller's rules may serve other pages, so they are copied before the page adds its
        // own. Without sheets nothing is added and no copy is needed.
        if (sheets.Count > 0)
            cssData = cssData.Clone();

        foreach (var sheet in sheets)
            cssParser.ParseStyleSheet(cssData, sheet, media);

        ApplyStyles(root, cssData);
        root.CorrectTexts();
        return root;
    }

    private static void FindStyleSheets(CssBox box, List<string> sheets)
    {
        if (box.Is("style"))
            sheets.AddRange(box.Boxes.Where(static child => child.Text != null).Select(static child => child.Text.ToString()!));

        // Visits the tree in document order, so later sheets are parsed later.
        foreach (var child in box.Boxes)
            FindStyleSheets(child, sheets);
    }

    private void ApplyStyles(CssBox box, CssData cssData)
    {
        // Must run before the rules, which then replace inherited values.
        box.InheritStyle();
        if (box.HtmlTag is { } tag)
        {
            // The order of these calls sets the precedence, from weak to strong: "*", tag, class,
            // tag with class, id, HTML attributes, "style". Ancestor conditions add no weight.
            AssignRules(box, cssData, "*");
            AssignRules(box, cssData, tag.Name);
            foreach (var name in box.GetAttribute("class").Split(' ', StringSplitOptions.RemoveEmptyEntries).Distinct())
            {
                AssignRules(box, cssData, "." + name);
                AssignRules(box, cssData, $"{tag.Name}.{name}");
            }

            if (box.HasAttribute("id"))
                AssignRules(box, cssData, "#" + box.GetAttribute("id"));

            // These come after the sheets, so width="50" wins over a "width" from a rule but loses
            // to the "style" attribute.
            foreach (var (name, value) in tag.Attributes)
                TranslateAttribute(box, name, value);

            Assign(box, cssParser.ParseDeclarations(box.GetAttribute("style")));
        }

        // Text decoration is drawn by text boxes, so elements pass it on to their children.
        if (box.Text == null && box[CssProperty.TextDecoration] is { Length: > 0 } decoration)
        {
            // Runs after this box has its rules and before its children get theirs. In
            // <u><b>x</b></u> the decoration moves from "u" to "b" and from there to the text,
            // unless a rule for "b" replaces it.
            foreach (var child in box.Boxes)
                child[CssProperty.TextDecoration] = decoration;

            box[CssProperty.TextDecoration] = "";
        }

        foreach (var child in box.Boxes)
            ApplyStyles(child, cssData);
    }

    private void AssignRules(CssBox box, CssData cssData, string className)
    {
        foreach (var block in cssData.GetCssBlock(className))
        {
            // Rules without conditions come first in the list, so the rest can be skipped.
            if (block.Selectors.Count > 0 && _comparisons > MostComparisons)
                return;

            if (IsFor(block, box))
                Assign(box, block.Properties);
        }
    }

    private static void Assign(CssBox box, IReadOnlyDictionary<CssProperty, string> properties)
    {
        foreach (var (property, value) in properties)
        {
            // Table elements keep their own display value, so "display: block" on a "td" is
            // ignored. "inherit" copies the parent's value, which is already final; a box without
            // a parent stores the word itself.
            if (property != CssProperty.Display || GetTableDisplay(box) is not { } display || value == display)
                box[property] = value == "inherit" && box.ParentBox != null ? box.ParentBox[property] : value;
        }
    }

    private bool IsFor(CssBlock block, CssBox box)
    {
        // Rules for ":hover" are not part of the computed style.
        if (block.Hover)
            return false;

        // A plain "a" rule, which also stands for "a:link", applies only to anchors with an
        // "href".
        if (block.Selectors.Count == 0)
            return block.Class != "a" || !box.Is("a") || box.HasAttribute("href");

        // Climbs from the parent, with the conditions listed nearest first. For "table tr > td"
        // the parent must be a "tr", then any box above it may be the "table". Taking the nearest
        // match is enough, because only the first condition can demand a direct parent.
        var around = box.ParentBox;
        foreach (var selector in block.Selectors)
        {
            // If a direct parent does not match, null ends the climb and the rule fails. A box
            // without a tag ends it as well.
            while (around?.HtmlTag != null && !Matches(around, selector.Class))
                around = selector.DirectParent ? null : around.ParentBox;

            if (around?.HtmlTag == null)
                return false;

            // Goes on above the match, so that one element cannot meet two conditions.
            around = around.ParentBox;
        }

        return true;
    }

    // A class selector for an ancestor does not match if the element has several classes. Existing pages rely on this.
    private bool Matches(CssBox box, string selector)
    {
        _comparisons++;
        // "#top" is compared with the id and ".note" with the class of any element. "div.note"
        // also needs the tag "div", and "div" alone is only a tag name.
        var isId = selector.StartsWith('#');
        var at = isId ? 0 : selector.IndexOf('.');
        if (at < 0)
            return box.Is(selector);

        return (at == 0 || selector.AsSpan(0, at).SequenceEqual(box.HtmlTag!.Name))
            && selector.AsSpan(at + 1).Equals(box.GetAttribute(isId ? "id" : "class"), StringComparison.OrdinalIgnoreCase);
    }

    private static string? GetTableDisplay(CssBox box) => box.HtmlTag?.Name switch
    {
        "table" => "table",
        "tr" => "table-row",
        "tbody" => "table-row-group",
        "thead" => "table-header-group",
        "tfoot" => "table-footer-group",
        "td" or "th" => "table-cell",
        "caption" => "table-caption",
        "col" => "table-column",
        "colgroup" => "table-column-group",
        _ => null,
    };

    /// <summary>
    /// Translates old HTML attributes into style values; names without a case are ignored. Values
    /// for cells are written while the table is being styled, so the cells' own rules, applied
    /// later, overwrite them.
    /// </summary>
    private static void TranslateAttribute(CssBox box, string name, string value)
    {
        var lowered = value.ToLowerInvariant();
        switch (name)
        {
            // "align" serves both directions: these four words align text, and others, such as
            // "top", fall through to the vertical alignment.
            case "align" when value is "left" or "center" or "right" or "justify":
                box[CssProperty.TextAlign] = value;
                break;
            case "align" or "valign":
                box[CssProperty.VerticalAlign] = lowered;
                break;
            case "background":
                box[CssProperty.BackgroundImage] = lowered;
                break;
            case "bgcolor":
                box[CssProperty.BackgroundColor] = lowered;
                break;
            case "border":
                SetBorder(box, value);
                break;
            case "bordercolor":
                box.SetAllBorders(null, null, lowered);
                break;
            case "cellpadding":
                foreach (var cell in GetCells(box))
                    SetSides(cell, CssProperty.PaddingTop, GetLength(value));

                break;
            case "cellspacing":
                box[CssProperty.BorderSpacing] = GetLength(value);
                break;
            case "color":
                box[CssProperty.Color] = lowered;
                break;
            case "dir":
                box[CssProperty.Direction] = lowered;
                break;
            case "face":
                box[CssProperty.FontFamily] = CssParser.ParseFontFamily(value);
                break;
            case "height":
                box[CssProperty.Height] = GetLength(value);
                break;
            case "hspace":
                box[CssProperty.MarginLeft] = box[CssProperty.MarginRight] = GetLength(value);
                break;
            case "max-height":
                box[CssProperty.MaxHeight] = GetLength(value);
                break;
            case "max-width":
                box[CssProperty.MaxWidth] = GetLength(value);
                break;
            case "nowrap":
                box[CssProperty.WhiteSpace] = "nowrap";
                break;
            // "size" means the thickness of a rule line but the font size of a "font" element;
            // elsewhere it has no effect.
            case "size" when box.Is("hr"):
                box[CssProperty.Height] = GetLength(value);
                break;
            case "size" when box.Is("font"):
                box[CssProperty.FontSize] = value;
                break;
            case "vspace":
                box[CssProperty.MarginTop] = box[CssProperty.MarginBottom] = GetLength(value);
                break;
            case "width":
                box[CssProperty.Width] = GetLength(value);
                break;
        }
    }

    private static void SetBorder(CssBox box, string value)
    {
        // On a table, "0" gives no line style, whereas other elements get "solid" with any value.
        box.SetAllBorders(!box.Is("table") || value is not ("" or "0") ? "solid" : null, GetLength(value), null);
        if (!box.Is("table") || value == "0")
            return;

        // The number counts only for the outer frame: border="3" draws 3px around the table and
        // 1px around its cells.
        foreach (var cell in GetCells(box))
            cell.SetAllBorders("solid", "1px", null);
    }

    private static void SetSides(CssBox box, CssProperty top, string value)
    {
        // Works for groups of four adjacent members in CssProperty, such as the paddings.
        for (var side = 0; side < 4; side++)
            box[top + side] = value;
    }

    // Rows may be in a group ("tbody") or directly in the table.
    private static IEnumerable<CssBox> GetCells(CssBox table) =>
        table.Boxes.SelectMany(static row => row.Boxes).SelectMany(static box => box.Is("td") ? [box] : box.Boxes);

    // A number without a unit is in pixels.
    private static string GetLength(string value) => new CssLength(value).HasError ? value + "px" : value;
}
