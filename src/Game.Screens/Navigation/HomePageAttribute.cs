namespace Game.Screens.Navigation;

/// <summary>Marks the home page, on which the menus open and to which the back key finally leads.</summary>
public sealed class HomePageAttribute : ClassAttribute<ViewController>;
