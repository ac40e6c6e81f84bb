namespace Game.Screens.Navigation;

/// <summary>Marks a screen that only shows in the menus.</summary>
[AttributeUsage(AttributeTargets.Class)]
public abstract class MenuScreenAttribute : Attribute;

/// <summary>Marks a page of the menus. It takes the place of the page before it, is kept as long as the menus are, and leads back home.</summary>
public sealed class PageAttribute : MenuScreenAttribute
{
    /// <summary>Whoever went further from here comes back here first.</summary>
    public bool LeadsBack { get; init; }
}
