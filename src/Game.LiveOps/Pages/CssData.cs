using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>The rules of style sheets, by medium and by whom they are for.</summary>
public sealed class CssData
{
    /// <summary>The medium whose rules boxes take. It also has those of the orientation for which a sheet was read.</summary>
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

    /// <summary>The rules for a class key, general ones first; those for all media if that medium has none.</summary>
    public IReadOnlyList<CssBlock> GetCssBlock(string className, string media = All)
    {
        if (_mediaBlocks.TryGetValue(media, out var classes) && classes.TryGetValue(className, out var blocks))
            return blocks.Values;

        return media == All ? [] : GetCssBlock(className);
    }

    /// <summary>Adds a rule, or its values to the one that is there for the same selector.</summary>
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
