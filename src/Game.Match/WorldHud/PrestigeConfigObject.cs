using Engine.Ui;
using Protos;

namespace Game.Match.WorldHud;

/// <summary>The pictures and colours of one prestige title.</summary>
public sealed partial class PrestigeAssets
{
    /// <summary>What surrounds the level of a player in a match, and the face on a badge.</summary>
    [Field] public Sprite? Frame { get; set; }

    /// <summary>Behind and around the photo of an animal.</summary>
    [Field] public Sprite? Background { get; set; }

    [Field] public Sprite? Foreground { get; set; }

    /// <summary>The pin of a player on the map before a match.</summary>
    [Field] public Sprite? PreMatchFrame { get; set; }

    [Field] public Sprite? Pedestal { get; set; }

    /// <summary>Of a place in a team, and of what celebrates the title.</summary>
    [Field] public Color Color { get; set; } = Color.White;

    /// <summary>Of text on that.</summary>
    [Field] public Color TextColor { get; set; } = Color.White;
}

/// <summary>How prestige titles look.</summary>
public sealed partial class PrestigeConfigObject : DataAsset
{
    private static readonly PrestigeAssets Nothing = new();

    [Field] private Dictionary<PrestigeTitle, PrestigeAssets> _titles = [];

    /// <summary>Empty without a title.</summary>
    public PrestigeAssets this[PrestigeTitle title] => _titles.GetValueOrDefault(title, Nothing);
}
