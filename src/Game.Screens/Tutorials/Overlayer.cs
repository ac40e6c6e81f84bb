using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Leads players over any screen: darkens it, lets single elements stand out, points at them and says why.</summary>
/// <remarks>Screens do nothing for it. Elements keep their places, and a tap on one does what it always does.</remarks>
public sealed partial class Overlayer
{
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private Guide? _guide;

    /// <summary>There is something that the player has to do first; the back key does not lead him away from it.</summary>
    public bool IsLeading => _guide is { IsLeading: true };

    /// <summary>Begins on the topmost screen, and ends the guide before.</summary>
    /// <returns>It ends when disposed of, or with the screen.</returns>
    public Guide Begin()
    {
        _guide?.Dispose();
        return _guide = new Guide((ViewController)Wireframe.GetActiveSceneViewController()!.GetTopMostViewController());
    }
}
