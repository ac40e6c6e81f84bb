/*
 * Spins the published prize wheels from the main menu and checks that each prize reaches the
 * wallet exactly once. A test calls Visit first, which waits for the wheel's door at home, enters
 * it and returns the wallet before the spin. It then presses the wheel and disturbs what follows:
 * it drops the connection, restarts the program or withdraws the wheels. Read enters the player's
 * runtime before it looks at the static PlayerPreferences, since that is where the pending spin is
 * noted.
 */
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Rewards;
using Game.Screens.SpinWheels;
using Game.Screens.StatusBar;

namespace Thicket.Tests;

/// <summary>A free spin of the prize wheel, with a real account server.</summary>
public sealed class SpinWheelRoadTests : AccountsTest
{
    /// <summary>
    /// In each wheel one wedge alone has a weight above 0, so the draw is certain: 30 coins from
    /// the free wheel and 7 gems from the premium one. The tests rely on these numbers.
    /// </summary>
    private const string Wheels = """
        {"groups": [{"free_ticket_hours": 24, "wheels": {"id": "1", "manual": true, "wheels": [
          {"id": "11", "type": "WHEEL_TYPE_FREE", "wedges": [{"weight": 1, "reward": {"category": "coins", "quantity": 30}}, {"weight": 0, "reward": {"category": "gems", "quantity": 5}}]},
          {"id": "12", "type": "WHEEL_TYPE_PREMIUM", "wedges": [{"weight": 1, "reward": {"category": "gems", "quantity": 7}}]}]}}]}
        """;

    public SpinWheelRoadTests() => Publish("spin-wheels.json", Wheels);

    /// <param name="isCut">Whether the connection is lost before the answer arrives.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_leaves_while_the_wheel_turns_has_his_prize_once_and_the_golden_wheel_waits(bool isCut)
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var (gold, gems) = Visit(ann);
        ann.Press("Press");
        if (isCut)
        {
            using var _ = ann.Runtime.Enter();
            // The flag goes up before the disconnect, so the loss already meets a player who
            // counts as being in a match.
            ann.Runtime.Get<PlayerPreferencesVolatile>().InGameplay = true;
            ann.Runtime.Get<IMetagameClient>().ForceDisconnect();
        }

        // The restart has to wait for this flag; before it is set, there is no pending spin that
        // the next start could pick up.
        ann.Until(() => PlayerPreferences.HasPendingLiveopsSpinReward);
        ann.Wait(1);
        ann.Restart();
        ann.SeeRewards<MainMenuController>();
        Assert.Equal((gold + 30, gems, false), (ann.Account.Wallet.Gold, ann.Account.Wallet.Gems, Read(ann)));

        // After the free spin, the golden wheel is left for today.
        Assert.Equal((gold + 30, gems), Visit(ann));
        ann.Press("Press");
        ann.SeeRewards<MainMenuController>();
        ann.Restart();
        ann.Wait(3);
        // Both wheels are used up by now, so home has no door to them, and the wallet holds one
        // prize from each.
        Assert.Equal((gold + 30, gems + 7, null), (ann.Account.Wallet.Gold, ann.Account.Wallet.Gems, ann.Runtime.Get<HomeDoors>().SpinWheel));
    }

    [Fact]
    public void A_wheel_that_is_taken_away_while_somebody_looks_at_it_lets_him_go()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var (gold, _) = Visit(ann);
        // The screen stays open while its wheel disappears from the server, so the press asks for
        // something that is no longer offered.
        Publish("spin-wheels.json", """{"groups": []}""");
        ann.Press("Press");
        ann.Until(() => ann.Top is LiveOpsSpinWheelViewController { CanSpin: false, IsSpinning: false });
        ann.GoBack();
        ann.Until(() => ann.Top is MainMenuController && ann.Runtime.Get<HomeDoors>().SpinWheel == null);
        Assert.Equal((gold, gold), (ann.Account.Wallet.Gold, ann.Runtime.Get<WalletController>().Gold));
        Assert.True(ann.Runtime.Get<IMetagameClient>().IsConnected);
    }

    [Fact]
    public void A_prize_whose_answer_got_lost_is_shown_as_soon_as_the_line_is_back()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var (gold, gems) = Visit(ann);
        ann.Press("Press");
        using (ann.Runtime.Enter())
            ann.Runtime.Get<IMetagameClient>().ForceDisconnect();

        // Without a restart, the reward appears over the wheel screen itself and not over the main
        // menu.
        ann.SeeRewards<LiveOpsSpinWheelViewController>();
        Assert.Equal((gold + 30, gems, false), (ann.Account.Wallet.Gold, ann.Account.Wallet.Gems, Read(ann)));
        ann.Restart();
        // A second look after a restart shows that the prize isn't paid again.
        Assert.Equal((gold + 30, gems, false), (ann.Account.Wallet.Gold, ann.Account.Wallet.Gems, Read(ann)));
    }

    private static bool Read(PlayerProgram player)
    {
        using var _ = player.Runtime.Enter();
        return PlayerPreferences.HasPendingLiveopsSpinReward;
    }

    /// <returns>The player's gold and gems before the spin.</returns>
    private static (int Gold, int Gems) Visit(PlayerProgram player)
    {
        player.Until(() => player.Top is MainMenuController && player.Runtime.Get<HomeDoors>().SpinWheel != null);
        using (player.Runtime.Enter())
            player.Runtime.Get<HomeDoors>().SpinWheel!.Enter();

        player.Until(() => player.Top is LiveOpsSpinWheelViewController);
        player.Wait(1);
        // Read after the door is entered but before the press, so on a second visit these sums
        // already include the first prize.
        return (player.Account.Wallet.Gold, player.Account.Wallet.Gems);
    }
}
