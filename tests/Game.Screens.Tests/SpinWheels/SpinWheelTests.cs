/*
 * Plays the spin wheel from the home screen to the prize screen against a scripted backend. The
 * test class itself stands in for the wheel service and for an analytics logger, while the
 * constructor scripts the spin request. Tests steer the service through `_wheels` and `_isAway`,
 * and read what came back from `_spins` and `_reports`. A typical test sets the data, calls
 * `GoHome`, taps and lets time pass with `Wait`, then compares wallet, preferences and visible
 * screens.
 */
using Engine.Ui;
using Game.Account.Routes;
using Game.LiveOps.Modules;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Home;
using Game.Screens.Rewards;
using Game.Screens.SpinWheels;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.Tests.SpinWheels;

public sealed class SpinWheelTests : ScreenTest, IWheelApi, IAnalyticsLogger
{
    private const string Spin = "metagame.liveOpsSpinWheel.spinWheel";
    /// <summary>
    /// Zero-based index of the drawn wedge. `MakeWheel` gives wedge n a quantity of n * 15, so
    /// index 3 holds 4 * 15 = 60, the same amount as the scripted reward. Change one and the other
    /// must follow.
    /// </summary>
    private const int Fourth = 3;

    /// <summary>
    /// The ids are text here but numbers in the spin messages, so the first test also checks that
    /// "1024" and "11" arrive as 1024 and 11.
    /// </summary>
    private readonly GroupedWheelResponse _wheels = new() { Id = "1024", Manual = true, Wheels = { MakeWheel("11", WheelType.Free, "free ticket") } };
    private readonly List<LiveopsSpinWheelArgs> _spins = [];
    private readonly List<string> _reports = [];
    private bool _isAway;

    public SpinWheelTests()
    {
        Runtime.Set<IWheelApi>(this);
        Answer(Spin, args =>
        {
            // Recorded before the answer is built, so the count below is already 1 on the first
            // spin. That spin hands out premium wheel 12 with a ticket; later ones return wheel 11
            // without tickets, which ends the chain.
            _spins.Add((LiveopsSpinWheelArgs)args);
            return new LiveopsSpinWheelAnswer
            {
                DrawnIndex = Fourth,
                Reward = new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 60 },
                GroupedWheels = new GroupedWheels
                {
                    Id = 1024,
                    Active = true,
                    Wheels = { _spins.Count > 1 ? new Wheel { Id = 11, Type = WheelType.Free } : new Wheel { Id = 12, Type = WheelType.Premium, Wedges = { MakeWheel("", default).Wedges }, Tickets = { "premium ticket" } } },
                },
            };
        });
    }

    [Fact]
    public void A_wheel_stops_where_the_server_said_and_the_premium_one_follows()
    {
        GoHome();
        Runtime.Get<GameAnalytics>().AddLogger(this);
        var gold = Account.Wallet.Gold;
        TapTwice(Find<Button>("spinWheel"));
        Wait(1);
        On<LiveOpsSpinWheelViewController>();
        TapTwice(Find<Button>("spin"));
        Wait(2);
        // Going back during the spin must not leave the wheel, as the next check shows.
        GoBack();
        On<LiveOpsSpinWheelViewController>();
        // The 60 is in the wallet while the wheel still turns, yet the screen must go on showing
        // the old balance so as not to give the result away. The pending flag stays set until the
        // prize has been seen.
        Assert.Equal((gold + 60, true), (Account.Wallet.Gold, PlayerPreferences.HasPendingLiveopsSpinReward));
        See($"{gold:N0}");

        Wait(4);
        Assert.Equal(Fourth, Runtime.Scenes.FindAll<PrizeWheel>().Single().Winner?.Index);
        // The trace id is taken from the recorded request itself because the test can't predict
        // it; the other fields are really compared.
        Assert.Equal(new LiveopsSpinWheelArgs { GroupedWheelID = 1024, WheelID = 11, TicketID = "free ticket", TraceID = _spins[0].TraceID }, _spins[0]);
        // Empties the service's list, so the premium wheel that follows can come from the spin
        // answer alone.
        _wheels.Wheels.Clear();
        SeePrize();

        On<LiveOpsSpinWheelViewController>();
        See("Golden wheel");
        Tap("spin");
        Wait(7);
        Assert.Equal((12, "premium ticket"), (_spins[1].WheelID, _spins[1].TicketID));
        SeePrize();
        On<MainMenuController>();
        Assert.Equal(2, _spins.Count);
        Assert.Equal((gold + 120, false, false), (Account.Wallet.Gold, PlayerPreferences.HasPendingLiveopsSpinReward, Shows("spinWheel")));
        Assert.Equal([$"{gold} {gold + 60}", $"{gold + 60} {gold + 120}"], _reports);
    }

    [Fact]
    public void A_prize_that_nobody_has_seen_is_shown_at_home_and_counted_once()
    {
        PlayerPreferences.PendingLiveopsSpinReward = new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 60 };
        PlayerPreferences.HasPendingLiveopsSpinReward = true;
        GoHome();
        var gold = Account.Wallet.Gold;
        SeePrize();
        On<MainMenuController>();
        // The balance must stay as it was: the prize was credited when it was drawn, and showing
        // it must not add it again.
        Assert.Equal((gold, false), (Account.Wallet.Gold, PlayerPreferences.HasPendingLiveopsSpinReward));
    }

    [Fact]
    public void A_refused_spin_leaves_nothing_but_the_way_back()
    {
        Answer(Spin, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed));
        GoHome();
        Tap("spinWheel");
        Tap("spin");
        See("That didn't work. Try again.");
        Assert.False(Shows("spin"));
        GoBack();
        On<MainMenuController>();
        Assert.False(PlayerPreferences.HasPendingLiveopsSpinReward);
    }

    [Fact]
    public void A_wheel_that_was_changed_while_it_is_open_turns_to_what_is_on_it_now()
    {
        // Index 11 lies outside the eight wedges (0 to 7). The drawn wedge is expected in the last
        // place, 7, and not at 11 % 8 = 3, with its "gems" shown as "hard" and its quantity as
        // "x7".
        Answer(Spin, static _ => new LiveopsSpinWheelAnswer
        {
            DrawnIndex = 11,
            DrawnWedge = new Wedge { Reward = new WedgeReward { Category = "gems", Quantity = 7 } },
            Reward = new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 7 },
        });
        GoHome();
        Tap("spinWheel");
        Tap("spin");
        Wait(1);
        var wheel = Runtime.Scenes.FindAll<PrizeWheel>().Single();
        Assert.Equal(("hard", "x7"), (wheel.Prizes[7].Reward!.Type, wheel.Prizes[7].Amount));
        Wait(5);
        Assert.Equal(7, wheel.Winner?.Index);
    }

    [Fact]
    public void A_free_ticket_comes_to_who_is_at_home_also_when_the_service_was_away_at_its_time()
    {
        _wheels.Wheels[0].Tickets.Clear();
        _wheels.FreeTicketResetTime = Timestamp.FromDateTimeOffset(DateTimeOffset.FromUnixTimeSeconds(Runtime.Get<SafeClock>().Now() + 30));
        GoHome();
        Assert.False(Shows("spinWheel"));
        _isAway = true;
        // Passes the reset time, 30 seconds ahead, while the service answers with an error. The
        // button must then appear without reopening home, so the wheels have to be asked for again
        // within the next 65 seconds.
        Wait(40);
        Assert.False(Shows("spinWheel"));

        _isAway = false;
        _wheels.Wheels[0].Tickets.Add("new");
        _wheels.FreeTicketResetTime = null;
        Wait(65);
        Assert.True(Shows("spinWheel"));
    }

    /// <summary>The player's team has found a match.</summary>
    [Fact]
    public void Whoever_is_called_away_keeps_his_prize_and_sees_it_later()
    {
        GoHome();
        var gold = Account.Wallet.Gold;
        Tap("spinWheel");
        Tap("spin");
        Wait(1);
        // Removes the screen one second into the spin, before the wheel has stopped. Both views of
        // the wallet must still hold the 60, and the flag must survive so that the prize can be
        // shown later.
        On<LiveOpsSpinWheelViewController>().Destroy();
        Wait(6);
        Assert.Equal((gold + 60, gold + 60, true), (Account.Wallet.Gold, Runtime.Get<WalletController>().Gold, PlayerPreferences.HasPendingLiveopsSpinReward));
    }

    /// <summary>
    /// Failure is returned as an error beside null wheels, not thrown. The clone keeps later edits
    /// to `_wheels` out of responses already handed over.
    /// </summary>
    public Task<(GroupedWheelsResponse? Wheels, Error? Error)> GetGroupedWheels(string traceId) =>
        Task.FromResult<(GroupedWheelsResponse?, Error?)>(_isAway ? (null, new Error(503, "")) : (new GroupedWheelsResponse { GroupedWheels = { _wheels.Clone() } }, null));

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId == "SpinWheelResults")
            _reports.Add($"{parameters["softBalanceBefore"]} {parameters["softBalanceAfter"]}");
    }

    private static WheelResponse MakeWheel(string id, WheelType type, params IEnumerable<string> tickets) => new()
    {
        Id = id,
        Type = type,
        Tickets = { tickets },
        Wedges = { Enumerable.Range(1, 8).Select(static place => new Wedge { Reward = new WedgeReward { Category = "coins", Quantity = place * 15 } }) },
    };

    /// <summary>Opens home without team mates, so that there is room for all buttons.</summary>
    private void GoHome()
    {
        Open<MainMenuController>();
        Account.Get<Team>().Replace(new Team());
        Wait(1);
    }

    /// <summary>
    /// Taps until the prize screen is no longer on top, at most 20 times so that a stuck screen
    /// can't hang the test. It doesn't fail when the limit is reached; callers check the next
    /// screen with `On`.
    /// </summary>
    private void SeePrize()
    {
        WaitFor<RewardViewController>();
        for (var i = 0; i < 20 && Top is RewardViewController; i++)
        {
            Tap("screen");
            Wait(1);
        }
    }
}
