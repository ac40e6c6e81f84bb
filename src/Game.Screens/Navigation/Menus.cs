using Game.Metagame.Teams;
using Game.Screens.Widgets;

namespace Game.Screens.Navigation;

/// <summary>Tells where in the menus the player is, and leads him back.</summary>
/// <remarks>To go somewhere, open the page: <c>Screens.Open&lt;ShopViewController&gt;()</c>.</remarks>
public sealed partial class Menus
{
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MetagameTeamCache Team { get; }

    /// <summary>Home shows, perhaps beneath a popup.</summary>
    public bool IsAtHome => Root is { IsAtHome: true };

    /// <summary>Whether the player may go somewhere now. Who has told his team that he is ready stays, and learns why.</summary>
    public bool MayLeave()
    {
        if (!Team.IsPlayerBound)
            return true;

        Wireframe.ShowMessage("main_menu_forbidden_ready", ToastMessageType.ForbiddenAction);
        return false;
    }

    /// <summary>Ways that such a player cannot take are pale.</summary>
    public float WaysAlpha => Team.IsPlayerReady ? 0.5f : 1;

    internal NavigationViewController? Root => Wireframe.CurrentViewController as NavigationViewController;

    /// <summary>A page shows, perhaps beneath a popup.</summary>
    public bool IsOn<T>() where T : ViewController => Root?.Page is T;

    /// <summary>The player has come to where he is straight from this page, as from the shop.</summary>
    public bool CameFrom<T>() where T : ViewController => Root?.Before is T;

    /// <summary>Makes a page that the player is likely to open, so that it is there at once.</summary>
    public void Prepare<T>() where T : ViewController, new() => Root?.Prepare<T>();

    /// <summary>Leads home, and closes whatever lies there.</summary>
    public void GoHome() => Root?.GoHome();

    /// <summary>Leads to the page before if one comes back there, and home otherwise.</summary>
    public void Back() => Root?.Back();
}
