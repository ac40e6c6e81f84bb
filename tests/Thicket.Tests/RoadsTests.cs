/*
 * Plays matches and buys tiers and a premium pass, then claims what the trophy, mastery and battle
 * pass roads offer. FetchAll does the claiming for each road: it opens the screen, clicks rewards
 * that are ready, and taps through whatever appears in between. Each test ends with
 * AssertSameAfterRestart, which shows that the gains are kept by the account and not only by the
 * running game.
 */
using Engine.Ui;
using Game.Account.BattlePass;
using Game.Account.Characters;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.BattlePass;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Payments;
using Game.Screens.Results;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Tests;

/// <summary>Players claim the rewards of all roads for their matches and purchases, with a real account server.</summary>
public sealed class RoadsTests : AccountsTest
{
    [Fact]
    public void Trophies_of_a_match_lead_to_rewards_that_are_there_after_the_next_start()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Patience.Until(() => ann.Account.Player.Data.Trophies >= 20, () => Win(ann));

        // Read after the matches and before the claims, so that the gold gained below comes from
        // the road.
        var (gold, animal) = (ann.Account.Wallet.Gold, ann.Account.Inventory.Data.SelectedCharId);
        FetchAll<ProgressionViewController, RoadStepView>(ann, new ProgressWish(ProgressionTabType.Leagues), static step => step.Step is { IsReady: true });
        // Something has been claimed, but nothing beyond the trophies that Ann has.
        Assert.InRange(ann.Account.Player.Data.TrophyRoadClaimed, 1u, ann.Account.Player.Data.Trophies);
        Assert.True(ann.Account.Wallet.Gold > gold);

        FetchAll<ProgressionViewController, RoadStepView>(ann, new ProgressWish(ProgressionTabType.Mastery), static step => step.Step is { IsReady: true });
        var master = CharacterRules.Find(ann.Account, animal)!;
        Assert.InRange(master.TrophyRoadScore, 1u, master.Trophies);
        AssertSameAfterRestart(ann);
    }

    [Fact]
    public void Who_lacks_gems_for_tiers_buys_them_on_the_way_and_a_premium_pass_pays_for_what_lies_behind()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        // Spending is counted from far below zero, which leaves room for both payments of this
        // test.
        using (ann.Runtime.Enter())
            PlayerPreferences.SpentPocketMoney = -1_000_000;

        ann.Open<BattlePassPointPopupController>();
        var popup = (BattlePassPointPopupController)ann.Top!;
        // Takes as many tiers as the popup allows, so that the price exceeds the gems she has.
        while (popup is { CanPay: true, CanTakeMore: true })
            ann.Press("TakeMore");

        // The road is indexed from zero: with 3 tiers chosen, entry 2 holds the score that the
        // purchase has to reach. It is read before "Buy", while the popup still holds the choice.
        var tier = BattlePassRules.GetRoad(ann.Account, isPremium: true)[popup.Tiers - 1].ScoreRequired;
        ann.Press("Buy");
        ann.Until(() => ann.Top is OfferCurrencyPopupViewController);
        // Other price buttons may be in the scene, so only one inside the offer will do.
        ann.Click<PriceButton>(static button => button.GetComponentInParent<OfferPopupView>().Exists());
        ann.Until(() => ann.Top is PaymentPopupViewController);
        ann.Press("Pay");
        // After the payment nobody presses "Buy" again: the purchase of the tiers has to go on by
        // itself.
        ann.Until(() => BattlePassRules.Find(ann.Account)!.Score > 0 && ann.Top is not BattlePassPointPopupController);
        Assert.Equal(tier, BattlePassRules.Find(ann.Account)!.Score);

        ann.Open<PremiumPassPopupViewController>();
        ann.Press("Subscribe");
        ann.Until(() => ann.Top is PaymentPopupViewController);
        ann.Press("Pay");
        ann.Until(() => ann.Runtime.Get<MetagameCacheCollection>().SubscriptionCache.IsSubscriber && ann.Top is not PremiumPassPopupViewController);

        FetchAll<BattlePassContainerViewController, BattlePassRoadReward>(ann, null, static reward => reward.Model is { IsReady: true });
        var pass = BattlePassRules.Find(ann.Account)!;
        // The pass was bought after the tiers, yet its road is claimed up to the same score as the
        // free one.
        Assert.Equal((tier, tier), (pass.FreeClaimed, pass.PremiumClaimed));
        AssertSameAfterRestart(ann);
    }

    private static void Win(PlayerProgram player)
    {
        // Has to be on before the match begins, since the win below comes from a cheat.
        player.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        player.Play();
        player.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        using (player.Runtime.Enter())
            GameCore.MatchReferee!.Cheats.KillAllBots();

        player.Until(static () => GameCore.MatchReferee is { State: MatchState.Finish });
        player.LeaveMatch();
        player.Press("ExitGamePlay");
        player.WaitForHome();
    }

    /// <summary>Opens the screen of a road, claims all available rewards, and goes back.</summary>
    private static void FetchAll<TScreen, TReward>(PlayerProgram player, object? road, Func<TReward, bool> isReady)
        where TScreen : ViewController, new()
        where TReward : Button
    {
        player.Open<TScreen>(road);
        // Counts idle rounds in a row on the road's own screen. Any other screen or a claimed
        // reward starts the count again, so the loop ends after 40 rounds of a quarter of a
        // second, about 10 seconds without anything to claim. The limit of 2000 rounds stops a
        // road that never settles.
        for (var (taps, idle) = (0, 0); idle < 40 && taps < 2000; (taps, idle) = (taps + 1, player.Top is TScreen ? idle + 1 : 0))
        {
            if (player.Top is not TScreen)
                player.TapScreen();
            else if (player.Runtime.Scenes.FindAll<TReward>().FirstOrDefault(isReady) is var reward && reward.Exists())
            {
                using var _ = player.Runtime.Enter();
                reward.Click();
                idle = 0;
            }

            // The summary of a chest is left by going back.
            if (player.Top is GachaSummaryScreenViewController)
                player.GoBack();

            player.Wait(0.25);
        }

        // Fails if the loop ran out of rounds while another screen was still open.
        Assert.IsType<TScreen>(player.Top);
        player.GoBack();
        player.WaitForHome();
    }

    private static void AssertSameAfterRestart(PlayerProgram player)
    {
        // Describe reads the account anew on each call, so the second text comes from the state
        // after the restart.
        var before = Describe();
        player.Restart();
        Assert.Equal(before, Describe());

        string Describe() => $"{player.Account.Wallet.Gold} {player.Account.Wallet.Gems} {player.Account.Player.Data.TrophyRoadClaimed} {player.Account.Inventory.Data} {player.Account.BattlePassRoad.Data}";
    }
}
