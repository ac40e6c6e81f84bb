using Engine.Ui;

namespace Game.Match.Arena;

/// <summary>What maps show of an arena.</summary>
public sealed partial class ArenaDataDefinitions : DataAsset
{
    [Field] public string LocalizationKey { get; set; } = "";
    [Field] public Sprite? IconSprite { get; set; }
    [Field] public Sprite? MinimapSprite { get; set; }
    [Field] public float MinimapZoom { get; set; }

    /// <summary>The world units that the map covers.</summary>
    [Field] public float MinimapSize { get; set; } = 400;
}
