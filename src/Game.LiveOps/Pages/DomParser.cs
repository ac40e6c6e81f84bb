using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>Turns a page into a tree of boxes with computed styles: the one reader of all pages.</summary>
public sealed class DomParser(CssParser cssParser)
{
    // A page of ours takes a few thousand; one that wants more gets no further rules with conditions.
    private const int MostComparisons = 1_000_000;

    private int _comparisons;

    /// <summary>Reads a page for a screen of that size in pixels, on any thread. Nothing in it can make this fail.</summary>
    /// <param name="adapter">Knows colours by name, if pages may use them.</param>
    public static CssBox Read(string html, Vector2 canvas, RAdapter? adapter = null) =>
        new DomParser(new CssParser(adapter, canvas)).GenerateCssTree(html, CssData.Parse(null, DefaultStyleSheet.Text, canvas), canvas.Y < canvas.X ? "landscape" : "portrait");

    /// <param name="cssData">The rules that hold before the page's own; they stay as they are.</param>
    /// <param name="media">"portrait" or "landscape".</param>
    public CssBox GenerateCssTree(string html, CssData cssData, string media)
    {
        _comparisons = 0;
        var root = HtmlParser.ParseDocument(html, cssParser.ValueParser);
        var sheets = new List<string>();
        FindStyleSheets(root, sheets);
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

        foreach (var child in box.Boxes)
            FindStyleSheets(child, sheets);
    }

    private void ApplyStyles(CssBox box, CssData cssData)
    {
        box.InheritStyle();
        if (box.HtmlTag is { } tag)
        {
            AssignRules(box, cssData, "*");
            AssignRules(box, cssData, tag.Name);
            foreach (var name in box.GetAttribute("class").Split(' ', StringSplitOptions.RemoveEmptyEntries).Distinct())
            {
                AssignRules(box, cssData, "." + name);
                AssignRules(box, cssData, $"{tag.Name}.{name}");
            }

            if (box.HasAttribute("id"))
                AssignRules(box, cssData, "#" + box.GetAttribute("id"));

            foreach (var (name, value) in tag.Attributes)
                TranslateAttribute(box, name, value);

            Assign(box, cssParser.ParseDeclarations(box.GetAttribute("style")));
        }

        // Decoration is drawn by the boxes that hold text.
        if (box.Text == null && box[CssProperty.TextDecoration] is { Length: > 0 } decoration)
        {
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
            // Those without conditions come first.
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
            if (property != CssProperty.Display || GetTableDisplay(box) is not { } display || value == display)
                box[property] = value == "inherit" && box.ParentBox != null ? box.ParentBox[property] : value;
        }
    }

    private bool IsFor(CssBlock block, CssBox box)
    {
        if (block.Hover)
            return false;

        if (block.Selectors.Count == 0)
            return block.Class != "a" || !box.Is("a") || box.HasAttribute("href");

        var around = box.ParentBox;
        foreach (var selector in block.Selectors)
        {
            while (around?.HtmlTag != null && !Matches(around, selector.Class))
                around = selector.DirectParent ? null : around.ParentBox;

            if (around?.HtmlTag == null)
                return false;

            around = around.ParentBox;
        }

        return true;
    }

    // Of an element with several classes, none counts here: pages are written for that.
    private bool Matches(CssBox box, string selector)
    {
        _comparisons++;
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

    private static void TranslateAttribute(CssBox box, string name, string value)
    {
        var lowered = value.ToLowerInvariant();
        switch (name)
        {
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
        box.SetAllBorders(!box.Is("table") || value is not ("" or "0") ? "solid" : null, GetLength(value), null);
        if (!box.Is("table") || value == "0")
            return;

        foreach (var cell in GetCells(box))
            cell.SetAllBorders("solid", "1px", null);
    }

    private static void SetSides(CssBox box, CssProperty top, string value)
    {
        for (var side = 0; side < 4; side++)
            box[top + side] = value;
    }

    // Rows may stand in a group or directly in the table.
    private static IEnumerable<CssBox> GetCells(CssBox table) =>
        table.Boxes.SelectMany(static row => row.Boxes).SelectMany(static box => box.Is("td") ? [box] : box.Boxes);

    // "10" means pixels.
    private static string GetLength(string value) => new CssLength(value).HasError ? value + "px" : value;
}
