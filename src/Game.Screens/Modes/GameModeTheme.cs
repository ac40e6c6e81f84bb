using Engine.Ui;
using Game.Account.Modes;
using Game.Match.Arena;
using Game.Platform.Texts;

namespace Game.Screens.Modes;

/// <summary>In which way a slot of the play menu is shown.</summary>
public enum GameModeSlotState
{
    /// <summary>Something new waits there, which the player uncovers with a tap.</summary>
    TapToReveal = 0,

    Available = 1,

    /// <summary>The player's team is too large.</summary>
    Unavailable = 2,

    /// <summary>Nothing is played there yet.</summary>
    ComingSoon = 3,

    Finished = 4,
}

/// <summary>The colours and pictures of a kind of game modes.</summary>
public sealed partial class GameModeTheme : DataAsset
{
    /// <summary>The card itself.</summary>
    [Field] public PanelLook? Look { get; set; }

    [Field] public Color ColorLabelSubtitle { get; set; } = Color.White;

    /// <summary>Praises such modes; none most of the time.</summary>
    [Field] public GameModeFlavor? Flavor { get; set; }
}

/// <summary>A balloon on the card of a game mode.</summary>
public sealed partial class GameModeFlavor
{
    [Field] public Sprite? Icon { get; set; }

    /// <summary>Nothing leaves the picture alone.</summary>
    [Field, TextKey] public string TextKey { get; set; } = "";

    [Field] public Color TextColor { get; set; } = Color.White;
    [Field] public Color BalloonColor { get; set; } = Color.White;
}

/// <summary>How a game mode is shown.</summary>
public sealed partial class GameModeAssetsList
{
    [Field] public GameModeType GameModeType { get; set; }

    /// <summary>Who stands on the card.</summary>
    [Field] public List<Sprite> AvatarImages { get; set; } = [];

    [Field, TextKey] public string GameModeTeamTypeLocalizationKey { get; set; } = "";
    [Field, TextKey] public string GameModeDescriptionLocalizationKey { get; set; } = "";
    [Field, TextKey] public string GameModeInfoDescriptionLocalizationKey { get; set; } = "";

    /// <summary>What its explanation begins with.</summary>
    [Field, TextKey] public string GameModeInfoSubtitleLocalizationKey { get; set; } = "";

    /// <summary>Where it is played.</summary>
    [Field] public ArenaDataDefinitions? Arena { get; set; }

    /// <summary>In place of that of its slot.</summary>
    [Field] public GameModeTheme? Theme { get; set; }
}

/// <summary>How all game modes are shown.</summary>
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

    /// <summary>An empty one for a mode of which nothing is known.</summary>
    public GameModeAssetsList GetGameModeAssetsList(GameModeType mode) => GameModesConfig.Find(known => known.GameModeType == mode) ?? Unknown;

    /// <param name="activeKey">What is played in the slot now; none while it is closed.</param>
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
