namespace Game.Screens.Navigation;

/// <summary>Marks a class that watches over something as long as the player is in the menus, which make one and dispose of it.</summary>
public sealed class InMenusAttribute : ClassAttribute<IDisposable>;
