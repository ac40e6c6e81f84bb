using Engine.Ui;
using Protos;

namespace Game.Match.WorldHud;

/// <summary>The pictures and colours of one prestige title.</summary>
public sealed partial class PrestigeAssets
{
    /// <summary>The frame around a player's level in a match, and the face of a badge.</summary>
    [Field] public Sprite? Frame { get; set; }

    /// <summary>The background and border of an animal's portrait.</summary>
    [Field] public Sprite? Background { get; set; }

    [Field] public Sprite? Foreground { get; set; }

    /// <summary>The pin of a player on the map before a match.</summary>
    [Field] public Sprite? PreMatchFrame { get; set; }

    [Field] public Sprite? Pedestal { get; set; }

    /// <summary>The colour of the player's place in a team, and of the celebration of the title.</summary>
    [Field] public Color Color { get; set; } = Color.White;

    /// <summary>The colour of text on <see cref="Color"/>.</summary>
    [Field] public Color TextColor { get; set; } = Color.White;
}

/// <summary>The looks of all prestige titles.</summary>
public sealed partial class PrestigeConfigObject : DataAsset
{
    private static readonly PrestigeAssets Nothing = new();

    [Field] private Dictionary<PrestigeTitle, PrestigeAssets> _titles = [];

    /// <summary>The assets of a title. They are empty for players without one.</summary>
    public PrestigeAssets this[PrestigeTitle title] => _titles.GetValueOrDefault(title, Nothing);
}
