using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Guides players on any screen: darkens it, highlights single elements, points at them and explains them.</summary>
/// <remarks>Screens need no code for it. Elements keep their places, and a tap on one works as usual.</remarks>
[Service<IGuidance>]
public sealed partial class Overlayer : IGuidance
{
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private Guide? _guide;

    public bool IsLeading => _guide is { IsLeading: true };

    /// <summary>Whether the lion shows a text, while the player may still touch everything.</summary>
    internal bool IsSpeaking => _guide is { IsSpeaking: true };

    /// <summary>Starts a guide on the topmost screen, and ends the previous one.</summary>
    /// <param name="isReported">Sends a tutorial step to analytics with each element that the guide points at.</param>
    /// <param name="canBeLeft">Whether a tap on any other button ends the guide and works as usual.</param>
    /// <returns>The guide. It ends when it is disposed of, or with the screen.</returns>
    public Guide Begin(bool isReported = true, bool canBeLeft = false)
    {
        _guide?.Dispose();
        var screen = (ViewController)Wireframe.GetActiveSceneViewController()!.GetTopMostViewController();
        return _guide = new Guide(screen, Forget) { IsReported = isReported, CanBeLeft = canBeLeft };
    }

    private void Forget(Guide guide) => _guide = guide == _guide ? null : _guide;
}
