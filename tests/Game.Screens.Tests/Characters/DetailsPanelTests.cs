/*
 * Clicks skin cards in the details panel and reads CanWear and IsOnSale, which together say what
 * may be done with the chosen skin. Both tests set the character and the sale first, then select
 * the skins tab and wait, because the cards must exist before one can be clicked.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Screens.Characters;

namespace Game.Screens.Tests.Characters;

public sealed class DetailsPanelTests : ScreenTest
{
    [Fact]
    public void A_skin_that_waits_for_its_animal_is_not_for_sale_and_cannot_be_worn_yet()
    {
        // The skin is earned without the penguin itself, so it is listed as owned although it
        // cannot be worn.
        CharacterRules.EarnSkin(Account, "penguin", 1);
        var panel = Make<CharDetailsPanel>();
        (panel.Character, panel.SkinsOnSale) = (new ShownCharacter("penguin"), [1u]);
        panel.Tabs.Selected = PanelTabType.Skins;
        Wait(0.2);
        Assert.Equal([1u], panel.Owned.Select(static skin => skin.Id));
        panel.GetComponentsInChildren<SkinCard>().First(static card => card.Skin!.Id == 1).Click();
        Assert.Equal((false, false), (panel.CanWear, panel.IsOnSale));
    }

    [Fact]
    public void What_can_be_done_with_a_skin_depends_on_who_has_it()
    {
        CharacterSamples.Furnish(Account);
        CharacterRules.EarnSkin(Account, "cat", 1);
        var panel = Make<CharDetailsPanel>();
        (panel.Character, panel.SkinsOnSale) = (new ShownCharacter("cat"), [2u]);
        panel.Tabs.Selected = PanelTabType.Skins;
        Wait(0.2);
        Assert.Equal([0u, 1u], panel.Owned.Select(static skin => skin.Id));

        Assert.Equal((false, false), Choose(0));
        Assert.Equal((true, false), Choose(1));
        Assert.Equal((false, true), Choose(2));
        // A second click on the same card withdraws the offer of the first.
        Assert.Equal((false, false), Choose(2));

        (bool CanWear, bool IsOnSale) Choose(uint id)
        {
            panel.GetComponentsInChildren<SkinCard>().First(card => card.Skin!.Id == id).Click();
            return (panel.CanWear, panel.IsOnSale);
        }
    }
}
