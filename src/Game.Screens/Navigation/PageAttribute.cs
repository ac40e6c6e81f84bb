namespace Game.Screens.Navigation;

/// <summary>Marks a page of the menus. It takes the place of the page before it, is kept as long as the menus are, and leads back home.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PageAttribute : Attribute
{
    /// <summary>Whoever went further from here comes back here first.</summary>
    public bool LeadsBack { get; init; }
}
