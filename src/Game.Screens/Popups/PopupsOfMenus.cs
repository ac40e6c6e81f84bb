using Game.LiveOps.Popups;
using Game.Screens.Navigation;

namespace Game.Screens.Popups;

/// <summary>Closes the open popup together with the menus, so that it does not stay open during a match.</summary>
[InMenus]
internal sealed partial class PopupsOfMenus : IDisposable
{
    [Dependency] private partial PopupTool? Popups { get; }

    public void Dispose() => Popups?.ClosePopup();
}
