/*
 * Explains the mode of the play menu cell that is passed in as Model. The texts and the map come
 * from the configured assets for the mode's type, and the numbers from the mode's own data.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Modes;
using Game.Match.Arena;
using Game.Metagame.Modes;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Modes;

/// <summary>Explains a game mode.</summary>
[Screen]
public sealed partial class GameModeInfoPopupViewController : PopupController<GameModeInfoPopupView, GameModeCell>
{
    [Dependency] private partial GameModesConfigObject Config { get; }

    /// <summary>
    /// A type without configured assets gets an empty list, so its texts are empty and it has no
    /// arena. Model.Mode depends on the clock, so the result can change when the slot moves on.
    /// </summary>
    private GameModeAssetsList Looks => Config.GetGameModeAssetsList(Model.Mode.Type);

    private ArenaDataDefinitions? Arena => Looks.Arena;

    [Bind, TextKey] public string SubtitleKey => Looks.GameModeInfoSubtitleLocalizationKey;
    /// <summary>
    /// Taken from the cell, which already gives an empty key when there is no arena.
    /// </summary>
    [Bind, TextKey] public string ArenaKey => Model.ArenaKey;
    [Bind] public Sprite? Map => Arena.Exists() ? Arena.MinimapSprite : null;

    [Bind, TextKey] public string InfoKey => Looks.GameModeInfoDescriptionLocalizationKey;

    /// <summary>Whether the mode has a fixed number of guards. In deathmatches, new ones keep coming.</summary>
    [Bind] public bool HasGuards => Model.Mode.Type != GameModeType.Deathmatch;

    [Bind] public int Guards => (int)Model.Mode.Spec.NumberOfGuards;
    [Bind] public int Players => Model.Mode.Spec.GetMaxPlayers();

    [Sample] private static void Sample(PlayerAccount account) => account.Player.Touch();
    /// <summary>
    /// Uses the first slot of the schedule, so there must be at least one.
    /// </summary>
    [Sample] private static GameModeCell Sample() => new(Runtime.Current.Get<GameModeSchedule>().Slots[0], GameModeSlotState.Available, 0, IsLocked: false, IsChosen: true);
}
