namespace Game.Screens.Navigation;

/// <summary>Marks the page with which the menus begin, and to which every way back leads.</summary>
public sealed class HomePageAttribute : ClassAttribute<ViewController>;
