using Game.Account.Routes;
using Game.Metagame.Characters;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Characters;

/// <summary>Takes an animal into the next match, and its player home, once the server has agreed.</summary>
internal sealed partial class AnimalChoice
{
    [Dependency] private partial MetagameInventoryCache Inventory { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial Menus Menus { get; }

    private bool _isChoosing;

    /// <param name="screen">Where the player chooses. Who has left it before the server agrees stays where he is.</param>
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
            if (screen.ViewSceneObject.Exists())
                Menus.GoHome();
        }
        catch (RequestException)
        {
            // The next connection brings the true choice; the player stays, and can try again.
        }
        finally
        {
            _isChoosing = false;
        }
    }
}
