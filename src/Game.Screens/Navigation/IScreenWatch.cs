namespace Game.Screens.Navigation;

/// <summary>Follows how screens come and go.</summary>
public interface IScreenWatch
{
    /// <param name="screen">The class of a screen that is about to appear.</param>
    /// <returns>Ends once it has; none if nobody wants to know.</returns>
    IDisposable? Follow(Type screen);

    /// <param name="screen">The class of a screen that goes.</param>
    void Leave(Type screen);
}
