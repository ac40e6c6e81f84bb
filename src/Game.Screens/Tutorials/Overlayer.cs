using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Leads players over any screen: darkens it, lets single elements stand out, points at them and says why.</summary>
/// <remarks>Screens do nothing for it. Elements keep their places, and a tap on one does what it always does.</remarks>
[Service<IGuidance>]
public sealed partial class Overlayer : IGuidance
{
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private Guide? _guide;

    public bool IsLeading => _guide is { IsLeading: true };

    /// <summary>The lion stands there and says something, though the player may do what he likes.</summary>
    internal bool IsSpeaking => _guide is { IsSpeaking: true };

    /// <summary>Begins on the topmost screen, and ends the guide before.</summary>
    /// <param name="isReported">Whether analytics hears of everything that it points at.</param>
    /// <param name="canBeLeft">The player can do without, and a tap on anything else does what it always does.</param>
    /// <returns>It ends when disposed of, or with the screen.</returns>
    public Guide Begin(bool isReported = true, bool canBeLeft = false)
    {
        _guide?.Dispose();
        return _guide = new Guide((ViewController)Wireframe.GetActiveSceneViewController()!.GetTopMostViewController()) { IsReported = isReported, CanBeLeft = canBeLeft };
    }
}
