using System.Reflection;
using Game.Screens.Navigation;

namespace Game.Screens.StatusBar;

/// <summary>What the status bar can show.</summary>
[Flags]
public enum WalletPanels
{
    None = 0,
    Gold = 1,
    Gems = 2,
    ClanTickets = 4,

    /// <summary>The ways to settings and mail.</summary>
    Settings = 8,

    /// <summary>What matches of the special event cost, while there is one.</summary>
    Energy = 16,

    /// <summary>The currencies of live events.</summary>
    EventTickets = 32,

    /// <summary>What players pay with everywhere.</summary>
    Common = Gold | Gems,
}

/// <summary>Puts the status bar over a screen that is no page, or says what else it shows over one.</summary>
/// <param name="panels">Pages without this attribute have the common ones.</param>
public sealed class ShowsWalletAttribute(WalletPanels panels = WalletPanels.Common) : MenuScreenAttribute
{
    public WalletPanels Panels => panels;

    /// <summary>What the bar shows over a screen; nothing if that leaves it to the screen beneath.</summary>
    internal static WalletPanels? Find(Type screen) =>
        screen.GetCustomAttribute<ShowsWalletAttribute>()?.Panels ?? (screen.IsDefined(typeof(PageAttribute)) ? WalletPanels.Common : null);
}
