using Game.Metagame.Teams;
using Game.Screens.Widgets;

namespace Game.Screens.Navigation;

/// <summary>Tells on which page of the menus the player is, and leads back from it.</summary>
/// <remarks>To go to a page, open it: <c>Screens.Open&lt;ShopViewController&gt;()</c>.</remarks>
public sealed partial class Menus
{
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MetagameTeamCache Team { get; }

    /// <summary>Whether the home page is visible, perhaps beneath a popup.</summary>
    public bool IsAtHome => Root is { IsAtHome: true };

    /// <summary>Whether the player may go to another page. A player who is ready for the team's match has to stay, and is told why.</summary>
    public bool MayLeave()
    {
        if (!Team.IsPlayerBound)
            return true;

        Wireframe.ShowMessage("main_menu_forbidden_ready", ToastMessageType.ForbiddenAction);
        return false;
    }

    /// <summary>Opacity of the doors to other pages, which are pale for a player who has to stay.</summary>
    public float WaysAlpha => Team.IsPlayerReady ? 0.5f : 1;

    internal NavigationViewController? Root => Wireframe.CurrentViewController as NavigationViewController;

    /// <summary>Whether the given page is visible, perhaps beneath a popup.</summary>
    public bool IsOn<T>() where T : ViewController => Root?.Page is T;

    /// <summary>Whether the player came to the present page directly from the given page, such as the shop.</summary>
    public bool CameFrom<T>() where T : ViewController => Root?.Before is T;

    /// <summary>Creates a page ahead of time that the player is likely to open, so that it shows at once.</summary>
    public void Prepare<T>() where T : ViewController, new() => Root?.Prepare<T>();

    /// <summary>Goes to the home page, and closes everything that lies on it.</summary>
    public void GoHome() => Root?.GoHome();

    /// <summary>Goes to the previous page if that one <see cref="PageAttribute.LeadsBack">leads back</see>, and home otherwise.</summary>
    public void Back() => Root?.Back();
}
