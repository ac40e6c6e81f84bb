using Engine.Ui;
using Game.Account.Modes;
using Game.Match.Arena;
using Game.Platform.Texts;

namespace Game.Screens.Modes;

/// <summary>The state of a slot of the play menu.</summary>
public enum GameModeSlotState
{
    /// <summary>The slot has a new mode, which the player reveals with a tap.</summary>
    TapToReveal = 0,

    Available = 1,

    /// <summary>The player's team is too large for the mode.</summary>
    Unavailable = 2,

    /// <summary>The slot has no mode yet.</summary>
    ComingSoon = 3,

    Finished = 4,
}

/// <summary>The colours and pictures of a group of game modes.</summary>
public sealed partial class GameModeTheme : DataAsset
{
    /// <summary>The look of the card.</summary>
    [Field] public PanelLook? Look { get; set; }

    [Field] public Color ColorLabelSubtitle { get; set; } = Color.White;

    /// <summary>A balloon that praises the mode; usually none.</summary>
    [Field] public GameModeFlavor? Flavor { get; set; }
}

/// <summary>A balloon on the card of a game mode.</summary>
public sealed partial class GameModeFlavor
{
    [Field] public Sprite? Icon { get; set; }

    /// <summary>Key of the text; empty to show only the picture.</summary>
    [Field, TextKey] public string TextKey { get; set; } = "";

    [Field] public Color TextColor { get; set; } = Color.White;
    [Field] public Color BalloonColor { get; set; } = Color.White;
}

/// <summary>The pictures and texts of a game mode.</summary>
public sealed partial class GameModeAssetsList
{
    [Field] public GameModeType GameModeType { get; set; }

    /// <summary>The animals on the card.</summary>
    [Field] public List<Sprite> AvatarImages { get; set; } = [];

    [Field, TextKey] public string GameModeTeamTypeLocalizationKey { get; set; } = "";
    [Field, TextKey] public string GameModeDescriptionLocalizationKey { get; set; } = "";
    [Field, TextKey] public string GameModeInfoDescriptionLocalizationKey { get; set; } = "";

    /// <summary>The subtitle of the mode's explanation.</summary>
    [Field, TextKey] public string GameModeInfoSubtitleLocalizationKey { get; set; } = "";

    /// <summary>The arena of the mode.</summary>
    [Field] public ArenaDataDefinitions? Arena { get; set; }

    /// <summary>Replaces the theme of its slot.</summary>
    [Field] public GameModeTheme? Theme { get; set; }
}

/// <summary>The pictures and texts of all game modes.</summary>
public sealed partial class GameModesConfigObject : DataAsset
{
    private static readonly GameModeAssetsList Unknown = new();

    [Field] public List<GameModeAssetsList> GameModesConfig { get; set; } = [];
    [Field] public GameModeTheme? GameModeThemeDefault { get; set; }
    [Field] public GameModeTheme? GameModeThemeDuo { get; set; }
    [Field] public GameModeTheme? GameModeThemeTrio { get; set; }
    [Field] public GameModeTheme? GameModeThemeSquad { get; set; }
    [Field] public GameModeTheme? GameModeThemeDeathmatch { get; set; }
    [Field] public GameModeTheme? GameModeThemeSpecial { get; set; }
    [Field] public GameModeTheme? GameModeThemeTapToReveal { get; set; }
    [Field] public GameModeTheme? GameModeThemeUnavailable { get; set; }
    [Field] public GameModeTheme? GameModeThemeComingSoon { get; set; }

    /// <summary>The pictures and texts of a mode; empty for an unknown one.</summary>
    public GameModeAssetsList GetGameModeAssetsList(GameModeType mode) => GameModesConfig.Find(known => known.GameModeType == mode) ?? Unknown;

    /// <param name="activeKey">The present mode of the slot; none while the slot is closed.</param>
    public GameModeTheme? GetGameModeTheme(bool isSpecial, string? activeKey, GameModeSlotState state) => state switch
    {
        GameModeSlotState.TapToReveal => GameModeThemeTapToReveal,
        GameModeSlotState.Unavailable => GameModeThemeUnavailable,
        GameModeSlotState.ComingSoon => GameModeThemeComingSoon,
        GameModeSlotState.Available when isSpecial => GameModeThemeSpecial,
        _ => activeKey switch
        {
            "penta" => GameModeThemeSquad,
            "trio" => GameModeThemeTrio,
            "duo" => GameModeThemeDuo,
            "deathmatch" => GameModeThemeDeathmatch,
            _ => GameModeThemeDefault,
        },
    };
}
