using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Modes;

/// <summary>How many of something a game mode has: <c>&lt;GameModeNumber icon="@paw" amount="{Players}" key="game_mode_players"/&gt;</c>.</summary>
public sealed partial class GameModeNumber : UiBehaviour
{
    [Bind] public partial Sprite? Icon { get; set; }
    [Bind] public partial int Amount { get; set; }
    [Bind, TextKey] public partial string Key { get; set; } = "";
}
