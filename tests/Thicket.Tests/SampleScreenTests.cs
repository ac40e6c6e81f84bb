/*
 * Drives sample screens through taps and visible texts, without an account server.
 */
using Game.Screens.Tests;
using Thicket.Views;

namespace Thicket.Tests;

public sealed class SampleScreenTests : ScreenTest
{
    [Fact]
    public void What_is_bought_leaves_the_shop()
    {
        Open<SampleShopController>(new SampleShop(3));
        Tap("Bow");
        On<SamplePurchasePopup>();
        Tap("90");
        On<SampleShopController>();
        See("12,390");
        // The bow's row is gone, and the other rows keep their order.
        Assert.Equal(["Chest road 20", "Gun 55"], Rows());
    }

    [Fact]
    public void Times_on_a_screen_go_on_by_themselves()
    {
        Open<SampleTabsController>();
        See("2d 3h");
        // 3600 seconds are one hour, so 2d 3h becomes 2d 2h with no input.
        Wait(3600);
        See("2d 2h");
    }

    [Fact]
    public void A_reward_in_a_list_tells_what_it_is()
    {
        Open<SampleOffersController>();
        Tap("x75");
        See("LION", "An animal you don't have yet.");
        // The second tap on the same reward closes its description again.
        Tap("x75");
        Assert.DoesNotContain("LION", Texts);
    }

    [Fact]
    public void An_item_is_lifted_out_of_its_list_with_what_can_be_done_with_it()
    {
        Open<SampleItemsController>();
        Tap("9/16");
        See("Leaf cape", "Info", "Equip");
    }
}
