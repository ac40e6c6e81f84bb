using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Home;

public sealed partial class MainMenuView : CanvasView
{
    [Part] public HomeStage Stage { get; private set; } = null!;
    [Part] public MainMenuDrawer Drawer { get; private set; } = null!;
    [Part] public LeaguePanel League { get; private set; } = null!;
}
