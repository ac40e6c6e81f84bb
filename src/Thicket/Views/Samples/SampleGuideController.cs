/*
 * Leads the player through two taps, first on "bow" and then on "gold", each after a spoken hint.
 * The tour starts once the screen is entered and runs without being awaited.
 */
using Engine;
using Engine.Ui;
using Game.Account;
using Game.Screens.Navigation;
using Game.Screens.Tutorials;

namespace Thicket.Views;

/// <summary>Leads a player to a button.</summary>
[Screen, Page]
internal sealed partial class SampleGuideController : MenuController<SampleGuideView>
{
    [Dependency] private partial Overlayer Overlayer { get; }

    [Sample] private static void Sample(PlayerAccount account) => account.Wallet.EarnGold(12480);

    protected override void AfterEnter()
    {
        base.AfterEnter();
        Lead().Forget();
    }

    private async Task Lead()
    {
        // Disposed on every way out, including the early return when the first tap yields false.
        using var guide = Overlayer.Begin();
        guide.Say("tutorial_tip_search_weapons");
        if (!await guide.Tap("bow"))
            return;

        guide.Say("tutorial_tip_few_left");
        await guide.Tap("gold", isLeftHand: true);
    }
}
