/*
 * Climbs the tower of fortune with a real client and server, from the free entry to the prize, the
 * guard or the mail. A test enters with a league and some gems, lets days pass until a tower is
 * open, and then starts, opens doors and finishes through the provider. Refresh ends most steps:
 * it fetches the tower's state and checks that both sides agree. As doors are drawn at random, the
 * tests repeat climbs until the case they need has come up.
 */
using Backend.Hosting;
using Backend.Players;
using Backend.TowerOfFortune;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.TowerOfFortune;
using Game.Match.Configuration;
using Game.Metagame.TowerOfFortune;
using Game.Platform.Preferences;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.TowerOfFortune;

public sealed partial class TowerPlayTests : BothSidesTest
{
    private const int Day = 24 * 60 * 60;

    /// <summary>
    /// Collects which of four things have happened: "top", "lost", "guard" and "prize". The first
    /// test goes on until it has seen all four.
    /// </summary>
    private readonly HashSet<string> _done = [];

    public TowerPlayTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        // Set after the merge, so that a value in the merged configuration cannot replace it.
        Config.ConfigAbTests.Defaults["tower_of_fortune_enabled"] = "true";
    }

    [Dependency] private static partial TowerOfFortuneProvider Provider { get; }
    [Dependency] private static partial TowerOfFortuneCache Cache { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private TofPlayerStatus Status => TowerRules.GetStatus(Account);

    [Fact]
    public void Players_pay_the_guard_or_lose_what_they_have_won()
    {
        Enter(gems: 5000);
        while (_done.Count < 4)
        {
            Wait(Day);
            Refresh();
            if (Cache.HasActiveInstance)
                Climb();
        }
    }

    [Fact]
    public void Whoever_has_not_climbed_yet_knows_when_entries_cost_nothing_again()
    {
        // Without gems, only a free entry can let the player in.
        Enter(gems: 0);
        FindTower();
        Assert.InRange(Cache.NextEntryIntervalResetTime, Now + 1, Now + Day);
        ClimbOnce();
        Refresh();
        Assert.Equal(0, Cache.RemainingFreeEntries);
        Wait(Day);
        Refresh();
        Assert.Equal(1, Cache.RemainingFreeEntries);
        Assert.InRange(Cache.NextEntryIntervalResetTime, Now + 1, Now + Day);
    }

    [Fact]
    public void A_refusal_gives_back_what_was_paid()
    {
        Enter(gems: 100);
        FindTower();
        ClimbOnce();
        Refresh();
        Look(account =>
        {
            // Takes the gems on the server only. The client still believes that it can pay, so it
            // starts the climb and is then refused.
            account.Wallet.SpendGems(account.Wallet.Gems);
            return true;
        });

        var start = Provider.StartTowerOfFortune();
        // Checked before the answer: the client is already playing, and the refusal has to undo
        // that.
        Assert.Equal(TofState.Playing, Status.GameState);
        Wait(start);
        Assert.IsType<RequestException>(start.Exception?.InnerException);
        Assert.Equal((TofState.Finished, 0), (Status.GameState, Account.Wallet.Gems));
        Agree();
    }

    [Fact]
    public void The_guard_keeps_his_door_even_if_word_of_it_was_lost()
    {
        Enter(gems: 5000);
        FindTower();
        MeetGuard(door: 2);
        Assert.Equal(2, Provider.FindGuardDoor());
        // Makes the client forget the door. It must then name some door from 0 to 3 and stay with
        // it until the next one is opened.
        PlayerPreferences.TowerGuardDoor = -1;
        var door = Provider.FindGuardDoor();
        Assert.InRange(door, 0, 3);
        Wait(Provider.ContinuePlaying());
        Assert.Equal(door, Provider.FindGuardDoor());
        Wait(Provider.ChooseCard(0));
        Assert.Equal(-1, Provider.FindGuardDoor());
        Agree();
    }

    [Fact]
    public void Prizes_of_a_climb_that_nobody_ended_come_by_mail_and_the_next_tower_opens()
    {
        Enter(gems: 0);
        FindTower();
        var first = Cache.Tower!.Id;
        Wait(Provider.StartTowerOfFortune());
        // Needs a climb that is open and has won something. If the first door hides the guard, the
        // climb is finished and tried again a day later, perhaps in another tower, so the id is
        // read anew.
        while (Wait(Provider.ChooseCard(0))[0].IsBomb)
        {
            Wait(Provider.FinishTowerOfFortune());
            Wait(Day);
            Refresh();
            FindTower();
            first = Cache.Tower!.Id;
            Wait(Provider.StartTowerOfFortune());
        }

        // Copied now, because the cache moves on to the next tower before the mail is compared.
        var won = Cache.PendingRewards.ToArray();
        Patience.Until(() => Cache.Tower!.Id != first, PassDay);

        Assert.True(Cache.HasActiveInstance);
        Assert.Equal(TofState.Finished, Status.GameState);
        Assert.Equal(won, Look(static account => account.Get<Mail>().Data.Parcels.Single().Content.Rewards.ToArray()));
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = [JsonParser.Default.Parse<TowerPlan>(Assets.LoadText("tower"))] };

    private void Enter(int gems)
    {
        Login();
        Change(account =>
        {
            account.Player.Data.League = 3;
            account.Player.Touch();
            account.Wallet.EarnGems(gems);
        });
        Refresh();
    }

    private void FindTower() => Patience.Until(static () => Cache.HasActiveInstance, PassDay);

    private void PassDay()
    {
        Wait(Day);
        Refresh();
    }

    private void Refresh()
    {
        Wait(Provider.Update());
        Agree();
    }

    private void Climb()
    {
        Assert.Equal(1, Cache.RemainingFreeEntries);
        // The first climb uses up the free entry, and the second costs gems.
        for (var i = 0; i < 2; i++)
            ClimbOnce();
    }

    private void ClimbOnce()
    {
        Wait(Provider.StartTowerOfFortune());
        // Ends at the top, or when the guard was met and not paid, because the game is then no
        // longer being played.
        while (Status.GameState == TofState.Playing && !TowerRules.HasReachedTop(Account))
            OpenDoor();

        var hasWon = Status.GameState == TofState.Playing;
        Assert.Equal(hasWon, Wait(Provider.FinishTowerOfFortune()).Rewards.Count > 0);
        _done.Add(hasWon ? "top" : "lost");
        Refresh();
    }

    private void OpenDoor()
    {
        // Read before the door is opened, since opening it changes the status. A second try on a
        // floor has three doors left of the four.
        var isSecondTry = Status.FloorFirstTryUsed;
        var doors = Wait(Provider.ChooseCard(1));
        Assert.Equal(isSecondTry ? 3 : 4, doors.Count);
        _done.Add(doors[0].IsBomb ? "guard" : "prize");
        // The first entry of the answer is the door that was opened. The guard is paid only while
        // at most four payments were made and 80 gems are left; otherwise the climb is lost, which
        // the first test needs to see too.
        if (doors[0].IsBomb && Status.ContinuesUsed <= 4 && Account.Wallet.Gems >= 80)
            Wait(Provider.ContinuePlaying());
    }

    /// <summary>
    /// Opens the same door on each floor until the guard is behind it. At the top there are no more
    /// doors, so the climb is finished and a new one started, which may cost gems.
    /// </summary>
    private void MeetGuard(int door)
    {
        Wait(Provider.StartTowerOfFortune());
        while (!Wait(Provider.ChooseCard(door))[0].IsBomb)
        {
            if (!TowerRules.HasReachedTop(Account))
                continue;

            Wait(Provider.FinishTowerOfFortune());
            Wait(Provider.StartTowerOfFortune());
        }
    }
}
