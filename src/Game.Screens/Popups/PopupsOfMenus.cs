using Game.LiveOps.Popups;
using Game.Screens.Navigation;

namespace Game.Screens.Popups;

/// <summary>Takes the popup that shows away with the menus: it has no business in a match.</summary>
[InMenus]
internal sealed partial class PopupsOfMenus : IDisposable
{
    [Dependency] private partial PopupTool? Popups { get; }

    public void Dispose() => Popups?.ClosePopup();
}
