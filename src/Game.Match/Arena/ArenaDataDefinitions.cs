using Engine.Ui;

namespace Game.Match.Arena;

/// <summary>Settings for the maps of an arena.</summary>
public sealed partial class ArenaDataDefinitions : DataAsset
{
    [Field] public string LocalizationKey { get; set; } = "";
    [Field] public Sprite? IconSprite { get; set; }
    [Field] public Sprite? MinimapSprite { get; set; }
    [Field] public float MinimapZoom { get; set; }

    /// <summary>Width of the area that the map covers, in world units.</summary>
    [Field] public float MinimapSize { get; set; } = 400;
}
