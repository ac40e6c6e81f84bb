/*
 * Shows one animal beside its details panel, which Present opens on the skins tab. Choosing a skin
 * cell runs Try, which stores the cell's id in Skin for the view.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Screens.Characters;
using Game.Screens.Cosmetics;
using Game.Screens.Navigation;
using Game.Screens.Stickers;

namespace Thicket.Views;

/// <summary>An animal beside a panel with all its details.</summary>
[Screen]
internal sealed partial class SampleDetailsController : MenuController<SampleDetailsView>
{
    [Bind] public ShownCharacter Animal { get; } = new("cat");
    [Bind] public IReadOnlyList<uint> Offered { get; } = [2];
    /// <summary>
    /// Starts at 0 and changes only through Try.
    /// </summary>
    [Bind] public partial int Skin { get; private set; }

    protected override void Present()
    {
        base.Present();
        // This search skips inactive objects, so the panel must be active by now.
        ViewInstance.SceneObject.GetComponentInChildren<CharDetailsPanel>()!.Tabs.Selected = PanelTabType.Skins;
    }

    [Handler] private void Try(SkinCellViewModel skin) => Skin = (int)skin.Id;

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        CharacterSamples.Furnish(account);
        CharacterRules.EarnSkin(account, "cat", 1);
        StickerSamples.Furnish(account);
    }
}
