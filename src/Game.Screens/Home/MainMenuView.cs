using Game.Screens.Navigation;

namespace Game.Screens.Home;

public sealed partial class MainMenuView : CanvasView;
