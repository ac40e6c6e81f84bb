using Game.Account.Routes;
using Game.Metagame.Characters;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Characters;

/// <summary>Selects an animal for the next match, and returns to the home screen when the server has agreed.</summary>
internal sealed partial class AnimalChoice
{
    [Dependency] private partial MetagameInventoryCache Inventory { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial Menus Menus { get; }

    private bool _isChoosing;

    /// <param name="screen">The screen of the choice. If the player leaves it before the server agrees, they stay where they are.</param>
    public async Task Choose(string id, ViewController screen)
    {
        if (_isChoosing)
            return;

        _isChoosing = true;
        try
        {
            if (Inventory.SelectedCharId != id)
                await Player.ChangePlayerChar(id);

            Session.MainMenuPlayCharVO = true;
            if (Menus.Root?.GetTopMostViewController() is ViewController top && top.Parts.Contains(screen))
                Menus.GoHome();
        }
        catch (RequestException)
        {
            // The next connection loads the true choice; the player stays here and can try again.
        }
        finally
        {
            _isChoosing = false;
        }
    }
}
