using Engine.Ui;
using Game.Account;
using Game.Screens.Characters;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>What balloons tell of an animal's numbers, skills and weapons.</summary>
[Screen]
internal sealed partial class SampleAbilitiesController : MenuController<SampleAbilitiesView>
{
    [Bind] public ShownCharacter Animal { get; } = new("cat");

    protected override void Present()
    {
        base.Present();
        ViewInstance.SceneObject.GetComponentInChildren<CharWeaponTooltipView>(includeInactive: true)!.Setup(Animal.Weapons[0]);
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
}
