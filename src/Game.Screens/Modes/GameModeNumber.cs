using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Modes;

/// <summary>
/// A number that describes a game mode, such as its players: <c>&lt;GameModeNumber icon="@paw" amount="{Players}" key="game_mode_players"/&gt;</c>.
/// </summary>
public sealed partial class GameModeNumber : UiBehaviour
{
    [Bind] public partial Sprite? Icon { get; set; }
    [Bind] public partial int Amount { get; set; }
    [Bind, TextKey] public partial string Key { get; set; } = "";
}
