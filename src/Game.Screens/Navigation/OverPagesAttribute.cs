namespace Game.Screens.Navigation;

/// <summary>Marks a screen that lies over all pages of the menus, such as the status bar.</summary>
public sealed class OverPagesAttribute : ClassAttribute<ViewController>;
