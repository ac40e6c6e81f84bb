using Engine.Ui;
using Game.Account;
using Game.Metagame.Characters;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.TrophyRoad;

namespace Game.Screens.Characters;

/// <summary>The first page about an animal: its name, its abilities and its progress.</summary>
[Screen, CharacterPage(CharSideBarButton.Info)]
public sealed partial class CharacterInfoViewController : CharacterPageController<CharacterInfoView>
{
    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial AnimalInvitation Invitation { get; }

    private readonly AnimalChoice _choice = new();

    protected override void Present()
    {
        base.Present();
        Session.ScreenID = ScreenID.CharDetails;
        if (Model.Character.IsNew)
            Client.MarkCharNotNew(Model.Id);
    }

    [Handler] private void Choose() => _choice.Choose(Model.Id, this).Forget();

    [Handler] private void Unlock() => Invitation.Send(Model.Id, ScreenName).Forget();

    [Handler] private void ShowUpgrades() => Model.Page = CharSideBarButton.Upgrades;

    /// <summary>Opens the road with the rewards for the animal's trophies.</summary>
    [Handler] private void ShowRoad() => Present<ProgressionViewController>(new ProgressWish(ProgressionTabType.Mastery, Model.Id)).Forget();

    [Handler] private void ShowItems() => Model.Page = CharSideBarButton.Items;

    /// <summary>Opens the page about weapons in place of a tooltip, because players can upgrade them there.</summary>
    [Handler]
    private void ShowWeapon(CharacterWeapon weapon)
    {
        if (!Model.Character.IsOwned)
            return;

        Model.Weapon = weapon.Number;
        Model.Page = CharSideBarButton.Weapons;
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static CharacterDetails Sample() => new("cat");
}
