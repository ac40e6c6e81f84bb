namespace Game.Screens.Navigation;

/// <summary>Marks a screen that can show only in the menus.</summary>
[AttributeUsage(AttributeTargets.Class)]
public abstract class MenuScreenAttribute : Attribute;

/// <summary>Marks a page of the menus. It replaces the page before, is kept as long as the menus are open, and leads back home.</summary>
public sealed class PageAttribute : MenuScreenAttribute
{
    /// <summary>Whether the back key returns to this page from pages that were opened on it, instead of going home.</summary>
    public bool LeadsBack { get; init; }

    /// <summary>Whether the page opens on top of screens that lie on another page, so that the back key returns to them. Other pages close them.</summary>
    public bool KeepsScreens { get; init; }
}
