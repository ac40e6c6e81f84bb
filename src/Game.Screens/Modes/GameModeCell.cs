using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame;
using Game.Metagame.Modes;
using Game.Platform.Texts;

namespace Game.Screens.Modes;

/// <summary>A slot of the play menu in its state for the player.</summary>
/// <param name="TrophiesToUnlock">The trophies that the player still needs; 0 for an open slot.</param>
/// <param name="IsChosen">Whether the player's team has selected this slot.</param>
/// <param name="IsJustRevealed">Whether the player has revealed the mode since the screen opened.</param>
public sealed partial record GameModeCell(MetagameGameModeSlot Slot, GameModeSlotState State, int TrophiesToUnlock, bool IsLocked, bool IsChosen, [property: Bind] bool IsJustRevealed = false)
{
    [Dependency] private static partial GameModesConfigObject Config { get; }
    [Dependency] private static partial GameModeSchedule Schedule { get; }
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public PanelLook? Look => (IsLocked ? Config.GameModeThemeUnavailable : Theme) is { Look: var look } ? look : null;
    [Bind] public IReadOnlyList<Sprite> Avatars => Assets.AvatarImages;
    [Bind, TextKey] public string NameKey => Assets.GameModeTeamTypeLocalizationKey is { Length: > 0 } key ? key : Mode.Type.GetNameKey();

    /// <summary>The name of the place where the mode is played.</summary>
    [Bind, TextKey] public string ArenaKey => Assets.Arena is var arena && arena.Exists() ? arena.LocalizationKey : "";

    /// <summary>Describes the mode, with the number of animals, guards and team members.</summary>
    [Bind] public string Description => IsOpen ? Localize(Assets.GameModeDescriptionLocalizationKey, Mode.Spec.GetMaxPlayers(), Mode.Spec.NumberOfGuards, Mode.Spec.TeamSize) : "";

    [Bind] public Color SubtitleColor => Theme is { ColorLabelSubtitle: var color } ? color : Color.White;

    /// <summary>The reason why the player cannot use the slot.</summary>
    [Bind]
    public string Obstacle =>
        IsLocked ? TrophiesToUnlock > Caches.PlayerCache.SeasonMaxTrophies
            ? Localize("game_mode_requirement_trophies", TrophiesToUnlock)
            : Localize(Mode.TeamSize is 2 or 3 ? "trophy_road_unlock_duo" : Mode.Type.IsDeathmatch() ? "trophy_road_unlock_deathmatch" : "trophy_road_unlock_squad")
        : State == GameModeSlotState.Unavailable ? Localize("game_mode_unavailable")
        : "";

    [Bind] public bool IsNew => !IsLocked && State == GameModeSlotState.TapToReveal;
    [Bind] public bool IsComing => !IsLocked && State == GameModeSlotState.ComingSoon;
    [Bind] public bool IsOpen => !IsLocked && State == GameModeSlotState.Available;

    [Bind] public string TagKey => !IsLocked && Schedule.GetGameModeTag(Slot) is { } tag ? tag.GetTextKey() : "";

    /// <summary>The time until the mode of the slot changes; empty if it does not change.</summary>
    [Bind] public string Countdown => !IsLocked && Schedule.GetGameModeCountdown(Slot) is { } left ? TimeTexts.PrettyStringFromSeconds((long)left.TotalSeconds) : "";

    /// <summary>The text that explains the countdown.</summary>
    [Bind, TextKey] public string CountdownKey => Slot.WillExpireAfterCurrentGameMode(Caches.Clock.Now()) ? "expires_in" : "new_game_mode_in";

    /// <summary>A balloon that praises the mode; none for most modes.</summary>
    [Bind] public GameModeFlavor? Flavor => IsOpen && Theme is { Flavor: var flavor } ? flavor : null;

    /// <summary>The present mode of the slot, or the next one.</summary>
    public MetagameGameMode Mode => Slot.GetActiveOrNextGameMode(Caches.Clock.Now());

    private GameModeAssetsList Assets => Config.GetGameModeAssetsList(Mode.Type);

    private GameModeTheme? Theme => Assets.Theme.Exists() ? Assets.Theme : Config.GetGameModeTheme(Slot.Special, Slot.GetActiveGameMode(Caches.Clock.Now())?.Key, State);
}
