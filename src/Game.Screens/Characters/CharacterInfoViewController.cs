using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Metagame.Characters;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.TrophyRoad;

namespace Game.Screens.Characters;

/// <summary>The first page about an animal: who it is, what it can do and how far it has come.</summary>
[Screen, CharacterPage(CharSideBarButton.Info)]
public sealed partial class CharacterInfoViewController : CharacterPageController<CharacterInfoView>
{
    [Dependency] private partial MetagameInventoryCache Inventory { get; }
    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial Menus Menus { get; }

    private bool _isChoosing;

    [Bind] public bool CanLevelUp => HasPage(CharSideBarButton.Upgrades) && Model.Character.IsReadyForAnUpgrade;
    [Bind] public bool MayUpgrade => HasPage(CharSideBarButton.Upgrades) && !Model.Character.IsReadyForAnUpgrade;

    /// <summary>Weapons lead to their page, where there is more to do than to read.</summary>
    [Bind] public bool HasWeaponPage => Model.Character.IsOwned && HasPage(CharSideBarButton.Weapons);

    protected override void Present()
    {
        base.Present();
        Session.ScreenID = ScreenID.CharDetails;
        if (Model.Character.IsNew)
            Client.MarkCharNotNew(Model.Id);
    }

    /// <summary>Takes the animal into the next match, and the player home.</summary>
    [Handler]
    private void Choose() => ChooseAnimal().Forget();

    [Handler] private void ShowUpgrades() => Model.Page = CharSideBarButton.Upgrades;

    /// <summary>Leads to what the animal's trophies bring.</summary>
    [Handler] private void ShowRoad() => Present<ProgressionViewController>(new ProgressWish(ProgressionTabType.Mastery, Model.Id)).Forget();

    [Handler]
    private void ShowItems()
    {
        if (HasPage(CharSideBarButton.Items))
            Model.Page = CharSideBarButton.Items;
    }

    [Handler]
    private void ShowWeapon(CharacterWeapon weapon)
    {
        if (!HasWeaponPage)
            return;

        Model.Weapon = weapon.Number;
        Model.Page = CharSideBarButton.Weapons;
    }

    private static bool HasPage(CharSideBarButton page) => Classes.With<CharacterPageAttribute>().Any(known => known.Key == page);

    private async Task ChooseAnimal()
    {
        if (_isChoosing)
            return;

        _isChoosing = true;
        try
        {
            if (Inventory.SelectedCharId != Model.Id)
                await Player.ChangePlayerChar(Model.Id);

            Menus.GoHome();
        }
        catch (RequestException)
        {
            // The next connection brings the true choice; the player can try again.
        }
        finally
        {
            _isChoosing = false;
        }
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static CharacterDetails Sample() => new("cat");
}
