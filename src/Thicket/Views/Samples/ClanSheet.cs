using Game.Screens.Clans;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>"Clan.members": shows the player's clan with its members beside the chat.</summary>
[View]
internal sealed class ClanSheet : IView
{
    public static bool Show(string name)
    {
        if (!name.Equals("Clan.members", StringComparison.OrdinalIgnoreCase))
            return false;

        SampleScreens.Open<ClanScreenViewController>().ViewSceneObject!.GetComponentInChildren<RightPanelDrawer>()!.Toggle();
        return true;
    }
}
