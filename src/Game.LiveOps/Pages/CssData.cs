using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>The rules of style sheets, by medium and class key.</summary>
public sealed class CssData
{
    /// <summary>The medium whose rules are applied to boxes. It also contains the rules for the screen's orientation.</summary>
    public const string All = "all";

    private readonly Dictionary<string, Dictionary<string, OrderedDictionary<string, CssBlock>>> _mediaBlocks = new(StringComparer.OrdinalIgnoreCase)
    {
        [All] = new(StringComparer.OrdinalIgnoreCase),
    };

    public static CssData Parse(RAdapter? adapter, string stylesheet, Vector2 canvas)
    {
        var cssData = new CssData();
        new CssParser(adapter, canvas).ParseStyleSheet(cssData, stylesheet, All);
        return cssData;
    }

    /// <summary>The rules for a class key, those without conditions first. If the medium has none, the rules for all media.</summary>
    public IReadOnlyList<CssBlock> GetCssBlock(string className, string media = All)
    {
        if (_mediaBlocks.TryGetValue(media, out var classes) && classes.TryGetValue(className, out var blocks))
            return blocks.Values;

        return media == All ? [] : GetCssBlock(className);
    }

    /// <summary>Adds a rule. If there is already one for the same selector, they are merged.</summary>
    public void AddCssBlock(string media, CssBlock cssBlock)
    {
        if (!_mediaBlocks.TryGetValue(media, out var classes))
            _mediaBlocks[media] = classes = new(StringComparer.OrdinalIgnoreCase);

        if (!classes.TryGetValue(cssBlock.Class, out var blocks))
            classes[cssBlock.Class] = blocks = [];

        if (blocks.TryGetValue(cssBlock.Condition, out var same))
            blocks[cssBlock.Condition] = same.Merge(cssBlock);
        else
            blocks.Insert(cssBlock.Selectors.Count == 0 ? 0 : blocks.Count, cssBlock.Condition, cssBlock);
    }

    public CssData Clone()
    {
        var copy = new CssData();
        foreach (var (media, classes) in _mediaBlocks)
        {
            var copies = new Dictionary<string, OrderedDictionary<string, CssBlock>>(classes.Count, StringComparer.OrdinalIgnoreCase);
            foreach (var (className, blocks) in classes)
                copies[className] = new(blocks);

            copy._mediaBlocks[media] = copies;
        }

        return copy;
    }
}
