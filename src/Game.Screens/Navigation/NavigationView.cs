namespace Game.Screens.Navigation;

public sealed partial class NavigationView : CanvasView;
