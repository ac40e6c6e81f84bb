/*
 * Shows the tooltips for one fixed animal, "cat". The sample furnishes the account first, and
 * Present then hands the animal's first weapon to the weapon tooltip.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Modes;
using Game.Metagame;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>The tooltips of an animal's numbers, skills and weapons.</summary>
[Screen]
internal sealed partial class SampleAbilitiesController : MenuController<SampleAbilitiesView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind] public ShownCharacter Animal { get; } = new("cat");

    [Bind] public DataGameMode? Mode => Caches.Account.Config.GameModeConfig.GetGameMode(GameModeType.Solo, "default");

    protected override void Present()
    {
        base.Present();
        // Inactive objects are searched too, so a hidden tooltip is found. The animal needs at
        // least one weapon.
        ViewInstance.SceneObject.GetComponentInChildren<CharWeaponTooltipView>(includeInactive: true)!.Setup(Animal.Weapons[0]);
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
}
