using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Matches;

/// <summary>Tells a player on the home screen that the match that should have been rejoined is over.</summary>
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
