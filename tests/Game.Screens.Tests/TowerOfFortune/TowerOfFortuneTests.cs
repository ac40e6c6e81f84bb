/*
 * Plays the tower of fortune on its screen, from the entrance through doors and guards to the top,
 * and checks the player's status, his wallet and what he reads. Climb furnishes a sample tower and
 * opens the screen; Find decides beforehand what the next opened door will hide, so it must come
 * before the tap. The account learns the result of a door at once, while the screen first shows
 * it, so the tests wait before they look at texts or tap again.
 */
using Game.Account.Routes;
using Game.Account.TowerOfFortune;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.TowerOfFortune;
using Game.Screens.Widgets;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.Tests.TowerOfFortune;

public sealed class TowerOfFortuneTests : ScreenTest
{
    private const string Routes = "metagame.towerOfFortuneHandler.";

    /// <summary>Seconds for a floor: the door with its reward, the other doors, and the flight to the next floor.</summary>
    private const double SecondsOfFloor = 8.2;

    /// <summary>
    /// Lies behind the doors that do not matter to a test. Its 40 pieces are also the amount by
    /// which the wallet must grow when the player goes home.
    /// </summary>
    private static readonly Reward Gold = new() { Category = RewardCategory.Currency, Type = "soft", Amount = 40 };
    private static readonly Reward Guard = new() { Category = RewardCategory.Bomb };

    public TowerOfFortuneTests()
    {
        Answer(Routes + "startTowerOfFortune", static _ => new DefaultAnswer());
        Answer(Routes + "continuePlaying", static _ => new DefaultAnswer());
        // Answers with a copy of what the account holds at the time of the call, so that asking
        // the server again does not undo the state a test has set up.
        Answer(Routes + "getPlayerTowerOfFortune", _ => Account.Get<TofInstanceAnswer>().Data.Clone());
    }

    /// <summary>
    /// Worked out from the account at each access, so it shows the state after the latest step.
    /// </summary>
    private TofPlayerStatus Status => TowerRules.GetStatus(Account);

    [Fact]
    public void A_door_leads_to_the_next_floor_once_everybody_has_seen_what_was_behind_it()
    {
        Climb(level: -1);
        Tap("enter");
        See("Floor 1");
        Wait(2);
        Find(Gold);
        Tap("second");
        Assert.Equal(1, Status.TowerLevel);
        // The status counts one passed door already, but the screen stays on the first floor until
        // the doors have been shown. A status of 1 belongs to "Floor 2" below.
        See("Floor 1");

        // Doors cannot be opened before the player has arrived.
        Tap("third");
        Wait(SecondsOfFloor);
        See("Floor 2");
        Assert.Equal(1, Status.TowerLevel);
    }

    [Fact]
    public void Whoever_pays_the_guard_tries_again_and_finds_him_behind_the_same_door()
    {
        Climb(level: 2);
        Find(Guard);
        Wait(2);
        Tap("third");
        Wait(3);
        See("The guard got you!");
        // Read before paying, as the guard's price of 10 gems is checked as a difference.
        var gems = Account.Wallet.Gems;
        Tap("retry");
        Assert.Equal((gems - 10, TofState.Playing), (Account.Wallet.Gems, Status.GameState));
        Find(Gold);
        Wait(2);
        // The guard was behind this door, so it stays shut and the level remains 2, although the
        // server would now answer with gold. The first door then leads to 3.
        Tap("third");
        Assert.Equal(2, Status.TowerLevel);
        Tap("first");
        Assert.Equal(3, Status.TowerLevel);
    }

    [Fact]
    public void The_guard_still_stands_there_for_whoever_comes_back()
    {
        Climb(level: 2, isCaught: true);
        // The account knows only that the player was caught. Which door hid the guard is kept in
        // the preferences, counted from 1, so 3 is the third.
        PlayerPreferences.TowerGuardDoor = 3;
        Wait(4);
        See("The guard got you!", "10");
    }

    [Fact]
    public void A_refused_climb_ends_outside_with_the_money_back()
    {
        Climb(level: -1, isFree: false);
        // Copied before the tap, because entering changes the account's own data. After the
        // refusal the game fetches its sections again, and this copy brings it back to the
        // entrance.
        var truth = Account.Get<TofInstanceAnswer>().Data.Clone();
        Answer(Routes + "startTowerOfFortune", static _ => throw new RequestException(QuenzaCodes.PreconditionFailed));
        Answer("metagame.accountHandler.getSections", _ => new AccountSections { Sections = { [nameof(TofInstanceAnswer)] = truth.ToByteString() } });
        Tap("enter");
        Wait(1);
        Assert.Equal(TofState.Finished, Status.GameState);
        See("Tower of Fortune");
        Assert.True(CanTap("enter"));
    }

    [Fact]
    public void Whoever_goes_home_is_asked_and_then_gets_what_he_has_won()
    {
        Climb(level: 3);
        Answer(Routes + "finishTowerOfFortune", static _ => new RewardList { Rewards = { Gold } });
        Wait(2);
        var gold = Account.Wallet.Gold;
        Tap("collect");
        On<GenericPopupViewController>();
        Tap("Climb on");
        Assert.Equal(TofState.Playing, Status.GameState);
        // Going back asks the same question as "collect", so the climb cannot be ended by
        // accident. Only "Go home" finishes it.
        GoBack();
        Tap("Go home");
        Comes(() => Top is RewardViewController);
        Assert.Equal((gold + 40, TofState.Finished), (Account.Wallet.Gold, Status.GameState));
    }

    [Fact]
    public void At_the_top_everything_is_there_to_be_taken()
    {
        // With 14 doors passed, the next one is the last: behind it lies the top and no further
        // floor.
        Climb(level: 14);
        Find(new Reward { Category = RewardCategory.Character, Type = "owl", TypeOrigin = "locked", Amount = 1 });
        Wait(2);
        Tap("fourth");
        Wait(SecondsOfFloor);
        See("You're at the top!");
        Assert.True(CanTap("claim"));
    }

    [Fact]
    public void Home_invites_players_once_a_day_who_can_climb_for_nothing_and_has_a_door_there()
    {
        // Other reminders would open at home too and keep the tower's popup from being on top.
        PlayerPreferences.DisableAllReminders();
        PlayerPreferences.UnlockNewLeague(3);
        TowerSamples.Furnish(Account);
        Open<MainMenuController>(Account);
        On<ToFPopupViewController>();
        Tap("enter");
        On<TowerOfFortuneViewController>();
        GoBack();
        On<MainMenuController>();
        Tap("tower");
        On<TowerOfFortuneViewController>();

        // If the tower closes while the player is at its entrance, the screen closes.
        var tower = Account.Get<TofInstanceAnswer>();
        // The tower now ends an hour and 20 seconds after its start, and the 30 seconds' wait
        // below takes the game past that moment.
        tower.Data.Instance.EndDate = tower.Data.Instance.StartDate.ToDateTime().AddHours(1).AddSeconds(20).ToTimestamp();
        tower.Touch();
        Wait(30);
        On<MainMenuController>();
        Assert.False(Shows("tower"));
    }

    [Fact]
    public void Whoever_has_opened_a_door_stays_until_he_has_seen_what_is_behind_it()
    {
        Climb(level: 2);
        var answer = new TaskCompletionSource<IMessage>();
        // The server's answer is held back. Until it comes the door rattles, and neither the gems
        // nor going back leads out of the tower.
        Answer(Routes + "chooseCard", answer.Task);
        Wait(2);
        Tap("third");
        Wait(4);
        Tap("gems");
        GoBack();
        On<TowerOfFortuneViewController>();
        Assert.True(Find<ToFDoorController>("third").IsRattling);
        answer.SetResult(new RewardList { Rewards = { Guard, Gold, Gold, Gold } });
        Wait(1);
        Assert.False(Find<ToFDoorController>("third").IsRattling);
        // The guard is known now but not yet shown, so the way to the shop is still barred. It
        // opens once the text about the guard has appeared.
        Tap("gems");
        On<TowerOfFortuneViewController>();
        Wait(2);
        See("The guard got you!");

        // The player lacks the gems for the guard, visits the shop, and comes back.
        Tap("gems");
        Wait(1);
        On<ShopViewController>();
        GoBack();
        On<TowerOfFortuneViewController>();
        Wait(4);
        See("The guard got you!");
    }

    [Fact]
    public void Nobody_buys_gems_for_the_guard_of_a_tower_that_has_closed()
    {
        Climb(level: 2, isCaught: true);
        // Even without any gems the player can tap "retry" as long as the tower is open. Once it
        // has closed, only giving up is left.
        Account.Wallet.SpendGems(Account.Wallet.Gems);
        Wait(4);
        Assert.True(CanTap("retry"));
        var tower = Account.Get<TofInstanceAnswer>();
        tower.Data.Instance.EndDate = tower.Data.Instance.StartDate.ToDateTime().AddHours(1).AddSeconds(20).ToTimestamp();
        tower.Touch();
        Wait(30);
        See("The tower has closed, and the guard won't take more money.");
        Assert.False(Shows("retry"));
        Assert.True(CanTap("giveUp"));
    }

    /// <summary>
    /// Level -1 puts the player at the entrance, before the climb has started; otherwise it is the
    /// number of doors he has passed. The tower is furnished before the screen opens, so that the
    /// screen finds it there.
    /// </summary>
    private void Climb(int level, bool isCaught = false, bool isFree = true)
    {
        TowerSamples.Furnish(Account, level, isCaught, isFree);
        Open<TowerOfFortuneViewController>(Account);
    }

    /// <summary>
    /// The first reward belongs to the door the player chooses, whichever it is, and the three
    /// others get gold. The answer holds for further doors until it is replaced.
    /// </summary>
    private void Find(Reward first) => Answer(Routes + "chooseCard", _ => new RewardList { Rewards = { first, Gold, Gold, Gold } });
}
