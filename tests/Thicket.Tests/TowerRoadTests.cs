/*
 * Plays the tower through the client's screens against an account server, once with restarts and
 * once with the connection lost during steps. Begin prepares a player, GoThere leads from the home
 * screen to the tower, and Open or TryTo presses a button and waits until the result shows.
 * StatusOf and ViewOf look up the current state at each call, so they also work after a restart,
 * but ViewOf needs the tower on top, so GoThere comes first.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.TowerOfFortune;
using Game.Metagame.TowerOfFortune;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Rewards;
using Game.Screens.TowerOfFortune;
using Protos;

namespace Thicket.Tests;

/// <summary>A player climbs the tower until the guard stops them, with a real account server.</summary>
public sealed class TowerRoadTests : AccountsTest
{
    /// <summary>A tower opens every second Monday.</summary>
    private const int DaysBetweenTowers = 14;

    private const int League = 3;

    /// <summary>
    /// The epoch was a Thursday, and 1500 * 14 days are 3000 whole weeks, so four more days lead to
    /// a Monday, at 05:00.
    /// </summary>
    public TowerRoadTests() => BeginOn(DateTime.UnixEpoch.AddDays(1500 * DaysBetweenTowers + 4).AddHours(5));

    [Fact]
    public void The_guard_waits_for_who_quits_and_what_is_claimed_is_there_after_the_next_start()
    {
        using var ann = Begin();
        GoThere(ann);
        // With probability 0 the first door is certain to raise the level to 1. With probability 1
        // the third door then meets a guard.
        SetGuards(ann, 0);
        ann.Press("Enter");
        ann.Until(() => StatusOf(ann).GameState == TofState.Playing && !ViewOf(ann).IsBusy);
        Open(ann, "OpenFirst");
        SetGuards(ann, 1);
        Open(ann, "OpenThird");
        Assert.True(ViewOf(ann).HasGuard);

        ann.Restart();
        GoThere(ann);
        ann.Until(() => ViewOf(ann).HasGuard && !ViewOf(ann).IsBusy);
        // Doors count from 0, so 2 is the third door, the one opened before the restart.
        Assert.Equal(2, FindGuardDoor(ann));
        var gems = ann.Account.Wallet.Gems;
        ann.Press("TryAgain");
        ann.Until(() => !ViewOf(ann).HasGuard);
        Assert.Equal(gems - 10, ann.Account.Wallet.Gems);
        // The guard stands behind the third door, so the second leads on to level 2 although the
        // probability is still 1.
        Open(ann, "OpenSecond");
        Assert.Equal(2, StatusOf(ann).TowerLevel);

        // Copies the rewards and the gold before giving up, as the sum below needs both as they
        // were.
        var (won, before) = (ann.Runtime.Get<TowerOfFortuneCache>().PendingRewards.ToArray(), ann.Account.Wallet.Gold);
        using (ann.Runtime.Enter())
            PlayerPreferences.TowerExitSnooze = $"{ann.Runtime.Get<SafeClock>().Now()}";

        ann.Press("GiveUp");
        ann.Until(() => ann.Top is RewardViewController);
        Assert.Equal(before + won.GetGoldRewards(), ann.Account.Wallet.Gold);
        ann.SeeRewards<MainMenuController>();
        var belongings = Describe(ann.Account);
        ann.Restart();
        Assert.Equal(belongings, Describe(ann.Account));
    }

    [Fact]
    public void Whoever_loses_the_line_comes_back_to_what_the_server_has_made_of_his_step()
    {
        using var ann = Begin();
        GoThere(ann);
        TryTo(ann, "Enter", () => StatusOf(ann).GameState == TofState.Playing && ViewOf(ann).IsInHall);
        SetGuards(ann, 1);
        TryTo(ann, "OpenThird", () => ViewOf(ann).HasGuard);
        var gems = ann.Account.Wallet.Gems;
        TryTo(ann, "TryAgain", () => StatusOf(ann).GameState == TofState.Playing && !ViewOf(ann).HasGuard);
        // TryTo may have pressed the button twice, yet the 10 gems may be taken only once.
        Assert.Equal(gems - 10, ann.Account.Wallet.Gems);
        // Avoids the guard: if it stands behind door 0, the first, the second is opened, otherwise
        // the first.
        Open(ann, FindGuardDoor(ann) == 0 ? "OpenSecond" : "OpenFirst");
        var (level, belongings) = (StatusOf(ann).TowerLevel, Describe(ann.Account));
        Assert.Equal(1, level);
        ann.Restart();
        GoThere(ann);
        Assert.Equal((level, belongings), (StatusOf(ann).TowerLevel, Describe(ann.Account)));
    }

    private PlayerProgram Begin()
    {
        var player = new PlayerProgram(Accounts, hostsMatches: true);
        ChangeUnheard(player, static account =>
        {
            account.Player.Data.League = League;
            account.Player.Touch();
            account.Wallet.EarnGems(500);
            CharacterRules.Earn(account, "cat", 12);
        });

        // The player has already seen the celebration of the new league.
        using (player.Runtime.Enter())
            PlayerPreferences.UnlockNewLeague(League);

        player.Restart();
        return player;
    }

    /// <summary>Loses the connection during a step, and repeats the step if the server has not executed it.</summary>
    private static void TryTo(PlayerProgram player, string step, Func<bool> isDone)
    {
        player.Press(step);
        player.Step();
        player.LoseLine();
        // Leaves time for the outcome to show, since a step that was executed must not be pressed
        // again. The condition must be false before the step, or a lost step would pass for done.
        player.Wait(5);
        if (!isDone())
            player.Press(step);

        player.Until(() => isDone() && !ViewOf(player).IsBusy);
    }

    private static string Describe(PlayerAccount account) => $"{account.Wallet.Gold} {account.Wallet.Gems} {account.Inventory.Data} {account.Items.Data} {account.Chests.Data}";

    /// <summary>Opens the tower. The server announces it after the player has reached the home screen.</summary>
    private static void GoThere(PlayerProgram player)
    {
        player.Until(() => player.Runtime.Get<HomeDoors>().Tower != null);
        using (player.Runtime.Enter())
            player.Runtime.Get<HomeDoors>().Tower!.Enter();

        player.Until(() => player.Top is TowerOfFortuneViewController);
    }

    private static TofPlayerStatus StatusOf(PlayerProgram player) => player.Runtime.Get<TowerOfFortuneCache>().Status;

    private static TowerOfFortuneView ViewOf(PlayerProgram player) => (TowerOfFortuneView)player.Top!.View()!;

    private static int FindGuardDoor(PlayerProgram player)
    {
        using var _ = player.Runtime.Enter();
        return player.Runtime.Get<TowerOfFortuneProvider>().FindGuardDoor();
    }

    private static void Open(PlayerProgram player, string door)
    {
        // The level before the press tells when the door has let the player through. No guard may
        // be in the way already, or the wait could end too early.
        var level = StatusOf(player).TowerLevel;
        player.Press(door);
        player.Until(() => (StatusOf(player).TowerLevel > level || ViewOf(player).HasGuard) && !ViewOf(player).IsBusy);
    }

    /// <summary>Sets the probability of a guard behind each door, from 0 to 1.</summary>
    private void SetGuards(PlayerProgram player, double probability) => ChangeUnheard(player, account =>
    {
        foreach (var floor in account.Get<TofInstanceAnswer>().Data.Instance.FloorData)
            floor.GuardProbability = probability;

        account.Get<TofInstanceAnswer>().Touch();
    });
}
