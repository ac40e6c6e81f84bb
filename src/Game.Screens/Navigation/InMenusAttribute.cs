namespace Game.Screens.Navigation;

/// <summary>Marks a class of which the menus create one object as they open, and dispose of it as they close.</summary>
public sealed class InMenusAttribute : ClassAttribute<IDisposable>;
