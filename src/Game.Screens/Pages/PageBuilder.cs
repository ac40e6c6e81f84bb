using System.Globalization;
using System.Numerics;
using System.Text;
using Engine.Ui;
using Game.LiveOps.Pages;
using Game.Screens.Widgets;

namespace Game.Screens.Pages;

/// <summary>Converts an HTML page into cards: its texts, pictures and links one below the other, in the game's own look.</summary>
internal sealed class PageBuilder
{
    private const float UnitsPerPoint = 38 / 11f;
    private const float SmallestLetters = 26, LargestLetters = 80;

    // Limits for the time that building a card and showing a page can take.
    private const int MostBlocks = 40, MostLetters = 2000, MostCards = 100;

    /// <summary>Brightness from which letters are darkened, from 0 to 1. Paler ones cannot be read on the white card.</summary>
    private const float PalestLetters = 0.6f;

    /// <summary>The colours that a page can choose for its buttons.</summary>
    private static readonly PrimaryButtonType[] ButtonTypes = [PrimaryButtonType.Blue, PrimaryButtonType.Red, PrimaryButtonType.Yellow, PrimaryButtonType.Purple, PrimaryButtonType.Green];

    private readonly bool _isPortrait;
    private readonly List<PageCard> _cards = [];
    private readonly StringBuilder _text = new();
    private List<PageBlock> _blocks = [];
    private int _letters;
    private string _mark = "";
    private CssBox? _paragraph;
    private CssBox? _link;

    private PageBuilder(bool isPortrait) => _isPortrait = isPortrait;

    /// <summary>The window's size in points, of which "vh" and "vw" are hundredths. The parser drops fractions of a hundredth, so half of one is added for rounding.</summary>
    public static Vector2 ToPoints(Vector2 screen) => screen / UnitsPerPoint + new Vector2(50);

    public static IReadOnlyList<PageCard> Build(CssBox page, bool isPortrait)
    {
        var builder = new PageBuilder(isPortrait);
        builder.Add(page);
        builder.EndCard();
        return builder._cards;
    }

    private void Add(CssBox parent)
    {
        foreach (var box in parent.Boxes)
        {
            if (box.IsHidden)
                continue;

            if (box.Text != null)
                AddText(box);
            else
                AddElement(box);
        }
    }

    private void AddElement(CssBox box)
    {
        if (GetBackground(box) is { Length: > 0 } background)
            AddPicture(box, background, share: 0);

        switch (box.HtmlTag!.Name)
        {
            case "br":
                _text.Append('\n');
                break;
            case "hr":
                AddBlock(new PageDivider());
                break;
            case "img":
                AddPicture(box, box.Src, box.Width.EndsWith('%') ? (float)CssValueParser.ParseNumber(box.Width, 1) : 0);
                break;
            case "a" or "button" when _link == null:
                EndParagraph();
                _link = box;
                AddParagraph(box);
                _link = null;
                break;
            case "timer" or "span" when DateTime.TryParse(box.GetAttribute("enddatetime"), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var end):
                AddBlock(new PageCountdown(new DateTimeOffset(end).ToUnixTimeSeconds()));
                break;
            case "td" or "th":
                // The cells of a table's row become one line of text.
                if (_text.Length > 0)
                    _text.Append(" · ");

                AddInline(box);
                break;
            case "article":
                EndCard();
                AddParagraph(box);
                EndCard();
                break;
            default:
                if (box.IsInline)
                    AddInline(box);
                else
                    AddParagraph(box);

                break;
        }
    }

    private void AddParagraph(CssBox box)
    {
        EndParagraph();
        var around = _paragraph;
        _paragraph = box;
        if (box.Is("li"))
            _mark = GetMark(box);

        AddInline(box);
        EndParagraph();
        if (box.Is("li"))
            _mark = "";

        _paragraph = around;
    }

    /// <summary>Adds an inline element. With the attribute <c>data-text</c> it shows one of the game's own texts, by its key.</summary>
    private void AddInline(CssBox box)
    {
        if (box.GetAttribute("data-text") is { Length: > 0 } key)
            AddRun(box, Localize(key));
        else
            Add(box);
    }

    private void AddText(CssBox box)
    {
        var text = box.Text!.Value.Span;
        if (char.IsWhiteSpace(text[0]))
            AddSpace();

        if (box.Words.Count > 0)
            AddRuns(box, box.WordsText);

        if (char.IsWhiteSpace(text[^1]))
            AddSpace();
    }

    private void AddSpace()
    {
        if (_text.Length > 0 && _text[^1] is not (' ' or '\n'))
            _text.Append(' ');
    }

    /// <summary>Adds text to the present paragraph, and begins a new paragraph when this one gets too long.</summary>
    private void AddRuns(CssBox box, string text)
    {
        foreach (var part in text.Chunk(MostLetters))
        {
            if (_text.Length + part.Length > 2 * MostLetters)
                EndParagraph();

            AddRun(box, new string(part));
        }
    }

    private void AddRun(CssBox box, string text)
    {
        text = Text.Escape(text);
        if (_link == null)
        {
            var (font, around) = (box.ActualFont, _paragraph?.ActualFont);
            if (PageColors.TryParse(box.Color, out var color) && color != Color.Black && GetLuminance(color) < PalestLetters)
                text = $"<color={color}>{text}</color>";

            if (around != null && font.Size != around.Size)
                text = string.Create(CultureInfo.InvariantCulture, $"<size={font.Size / around.Size * 100:0}%>{text}</size>");

            if (font.Style.HasFlag(RFontStyle.Bold) && around?.Style.HasFlag(RFontStyle.Bold) != true)
                text = $"<b>{text}</b>";
        }

        // Also on buttons: an old price must not look like the new one.
        _text.Append(box.IsStruck ? $"<s>{text}</s>" : text);
    }

    private void EndParagraph()
    {
        var text = _text.ToString().Trim();
        _letters += text.Length;
        _text.Clear();
        if (text.Length == 0)
            return;

        var alignment = _paragraph?.TextAlign switch
        {
            "center" => LayoutAlignment.UpperCenter,
            "right" => LayoutAlignment.UpperRight,
            _ => LayoutAlignment.UpperLeft,
        };
        if (_link != null)
        {
            var id = _link.GetAttribute("id");
            AddBlock(AsTarget(IsButton(_link) ? new PageButton(id, text, GetButtonType(_link)) : new PageLink(id, text, alignment)));
            return;
        }

        (text, _mark) = (_mark + text, "");
        var font = _paragraph?.ActualFont ?? new RFont("", 11, RFontStyle.Regular);
        var size = Math.Clamp((float)font.Size * UnitsPerPoint, SmallestLetters, LargestLetters);
        AddBlock(font.Style.HasFlag(RFontStyle.Bold) ? new PageHeading(text, size, alignment) : new PageText(text, size, alignment));
    }

    private void AddPicture(CssBox box, string name, float share) =>
        AddBlock(AsTarget(new PagePicture((_link ?? box).GetAttribute("id"), name, Math.Clamp(share, 0, 1))));

    private PageTarget AsTarget(PageTarget block)
    {
        (block.Address, block.IsEnabled) = (_link?.HrefLink ?? "", _link?.Disabled != true);
        return block;
    }

    private void AddBlock(PageBlock block)
    {
        EndParagraph();
        if (_blocks.Count == MostBlocks || _letters > 2 * MostLetters)
            EndCard();

        _blocks.Add(block);
    }

    private void EndCard()
    {
        EndParagraph();
        if (_blocks.Count > 0 && _cards.Count < MostCards)
            _cards.Add(new PageCard(_blocks));

        (_blocks, _letters) = ([], 0);
    }

    private string GetBackground(CssBox box) =>
        new[] { box.BackgroundImage, _isPortrait ? box.BackgroundImagePortrait : box.BackgroundImageLandscape }.FirstOrDefault(static name => name != "none", "");

    /// <summary>The bullet or number before an item of a list.</summary>
    private static string GetMark(CssBox item)
    {
        if (item[CssProperty.ListStyle] == "none" || item[CssProperty.ListStyleType] == "none")
            return "";

        return item[CssProperty.ListStyleType] == "decimal" ? $"{item.ParentBox!.Boxes.TakeWhile(other => other != item).Count(static other => other.Is("li")) + 1}. " : "• ";
    }

    private static bool IsButton(CssBox link) => link.Is("button") || link.Display != "inline" || GetClasses(link).Contains("button");

    /// <summary>Finds the button's colour among its CSS classes, such as "yellow".</summary>
    private static PrimaryButtonType GetButtonType(CssBox link)
    {
        var classes = GetClasses(link);
        return ButtonTypes.FirstOrDefault(type => classes.Contains($"{type}", StringComparer.OrdinalIgnoreCase), PrimaryButtonType.Green);
    }

    private static string[] GetClasses(CssBox box) => box.GetAttribute("class").Split(' ');

    private static float GetLuminance(Color color) => color.R * 0.3f + color.G * 0.6f + color.B * 0.1f;
}
