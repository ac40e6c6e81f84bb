using System.Reflection;
using Game.Screens.Navigation;

namespace Game.Screens.StatusBar;

/// <summary>The panels of the status bar.</summary>
[Flags]
public enum WalletPanels
{
    None = 0,
    Gold = 1,
    Gems = 2,
    ClanTickets = 4,

    /// <summary>The buttons for settings and mail.</summary>
    Settings = 8,

    /// <summary>The energy for matches of the special event, while one runs.</summary>
    Energy = 16,

    /// <summary>The currencies of live events.</summary>
    EventTickets = 32,

    /// <summary>The currencies with which players pay everywhere.</summary>
    Common = Gold | Gems,
}

/// <summary>Shows the status bar over a screen that is no page, or sets other panels for a page.</summary>
/// <param name="panels">The panels. Pages without this attribute have the common ones.</param>
public sealed class ShowsWalletAttribute(WalletPanels panels = WalletPanels.Common) : MenuScreenAttribute
{
    public WalletPanels Panels => panels;

    /// <summary>The panels over a screen; null if the screen beneath decides.</summary>
    internal static WalletPanels? Find(Type screen) =>
        screen.GetCustomAttribute<ShowsWalletAttribute>()?.Panels ?? (screen.IsDefined(typeof(PageAttribute)) ? WalletPanels.Common : null);
}
