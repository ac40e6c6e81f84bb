using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Matches;

/// <summary>Tells a player who was to be taken back into his match that it is over, when he finds himself at home.</summary>
[InMenus]
internal sealed partial class LostMatchNews : IDisposable
{
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    public LostMatchNews()
    {
        if (Session.HasLostMatch)
            Wireframe.ShowMessage("match_gone", ToastMessageType.Warning);

        Session.HasLostMatch = false;
    }

    public void Dispose()
    {
    }
}
