namespace Game.Screens.Navigation;

/// <summary>Measures how long screens take to appear.</summary>
public interface IScreenWatch
{
    /// <param name="screen">The class of a screen that is about to appear.</param>
    /// <returns>The caller disposes of it once the screen has appeared. Null if this screen is not measured.</returns>
    IDisposable? Follow(Type screen);

    /// <param name="screen">The class of a screen that is closing.</param>
    void Leave(Type screen);
}
