/*
 * Plays the opening of chests and piggy banks from the first tap to the summary, and checks what
 * ends up in the wallet, in the chest and in the reports. The constructor scripts three routes,
 * for opening, drawing again and keeping, and their replies read the fields when a request
 * arrives, so a test may still set _free after construction. OpenIt starts the ceremony on slot 0
 * and PlayThrough taps to its end. Each Draw is worth 100 gold more than the last, which makes the
 * amount tell which draw was paid out.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Items;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Tweens;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Rating;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Chests;

public sealed class OpenChestTests : ScreenTest
{
    /// <summary>
    /// Raised by Draw before the reward is built, so the first draw gives 100 gold and the second
    /// 200.
    /// </summary>
    private int _draws;
    /// <summary>
    /// Number of times the commit route was called, which tells a reward that was kept on request
    /// from one that was credited without it.
    /// </summary>
    private int _kept;
    /// <summary>
    /// Null means that the opened chest leaves an empty slot. Otherwise the answer leaves the chest
    /// in place with a re-roll id and these terms.
    /// </summary>
    private ReRollData? _free;

    public OpenChestTests()
    {
        CharacterRules.Earn(Account, "cat", 12);
        // An unlock timestamp of 1 lies far in the past, so the chest can be opened at once and
        // for free.
        Account.Chests.Data.MatchChests.Add([new DataChest { Type = "chest_2", League = 1, UnlockTimestamp = 1 }, new DataChest()]);
        Account.Chests.Touch();
        Answer("metagame.chestHandler.openMatchChest", _ => new OpenMatchChestAnswer
        {
            Rewards = { Draw() },
            MatchChests = { _free == null ? new DataChest() : new DataChest { Type = "chest_2", League = 1, UnlockTimestamp = 1, ReRollId = "a", FreeReRollData = _free }, new DataChest() },
        });
        // Works only while _free is set, as it is copied here. The copy has UsedCount 1, which
        // uses up a Limit of 1.
        Answer("metagame.chestHandler.reRollMatchChest", _ => new ReRollChestAnswer { Rewards = { Draw() }, ReRollId = "a", FreeReRollData = new ReRollData(_free!) { UsedCount = 1 } });
        Answer("metagame.chestHandler.commitMatchChestChanges", _ =>
        {
            _kept++;
            // Calls Reward and not Draw, so keeping pays the amount of the latest draw again and
            // does not raise it.
            return new OpenChestAnswer { Rewards = { Reward() } };
        });
    }

    [Fact]
    public void What_was_in_a_chest_is_listed_at_the_end()
    {
        var chest = OpenIt();
        PlayThrough(chest);
        On<GachaSummaryScreenViewController>();
        See("x100", "Gold");
        Tap("Gold");
        See("Gold pays for upgrades and daily deals.");
        // Goes through a touch at the button's place, so the button must also be reachable by a
        // finger with the explanation of gold still showing.
        new Finger(Runtime).Tap(Find<RectTransform>("keep"));
        Assert.True(Comes(() => !chest.ViewSceneObject.Exists()));
        Assert.Equal(100, Account.Wallet.Gold);
    }

    [Fact]
    public void A_single_prize_takes_a_tap_for_each_crack_and_hides_in_a_coin()
    {
        Account.Chests.Data.MatchChests[0].Type = "chest_10";
        var chest = OpenIt();
        Wait(1.5);
        // Each of the four cracks needs its own tap, and the prompt has to be back before every
        // one of them.
        for (var tap = 0; tap < 4; tap++)
        {
            See("Open it!");
            Tap("screen");
        }

        Wait(2.5);
        See("Turn it over");
        // The coin lies face down, so the name of the prize must not be readable until the next
        // tap turns it over.
        Assert.DoesNotContain("Gold", Texts);
        Tap("screen");
        Wait(2);
        See("Gold");
        Tap("screen");
        On<GachaSummaryScreenViewController>();
        Tap("keep");
        Assert.Equal((false, 100), (chest.ViewSceneObject.Exists(), Account.Wallet.Gold));
    }

    [Fact]
    public void Gold_moves_only_when_the_player_keeps_what_he_drew_last()
    {
        _free = new ReRollData { IsEnabled = true, Limit = 1 };
        // This preference makes the first re-roll ask for confirmation, which is the popup that is
        // expected below. It has to be reset because it is remembered on the player's side.
        PlayerPreferences.DrawsAgainUnwarned = false;
        Offer();
        var chest = OpenIt();
        PlayThrough(chest);
        // The 100 gold of the first draw is shown but not credited while another draw is possible.
        // After the second draw the wallet goes from 0 straight to 200, never through 300.
        Assert.Equal(0, Account.Wallet.Gold);
        Tap("reroll");
        On<GenericPopupViewController>();
        Wait(3);
        Tap("Draw again");
        PlayThrough(chest);
        See("x200");
        // The one free draw has been used, so the button must be gone, while nothing has been
        // committed yet.
        Assert.False(Shows("reroll"));
        Assert.Equal((0, 0), (Account.Wallet.Gold, _kept));

        // The back key keeps the rewards like the button does.
        GoBack();
        Assert.False(chest.ViewSceneObject.Exists());
        Assert.Equal((200, 1), (Account.Wallet.Gold, _kept));
    }

    [Fact]
    public void What_could_not_be_kept_is_still_in_the_chest()
    {
        _free = new ReRollData { IsEnabled = true, Limit = 1 };
        Offer();
        // Replaces the constructor's reply, so the request to keep fails after a successful draw.
        // The gold must not be credited, and the chest must hold on to its re-roll id, by which
        // the draw can be found again.
        Answer("metagame.chestHandler.commitMatchChestChanges", static _ => throw new RequestException(QuenzaCodes.Internal, "The connection is gone."));
        var chest = OpenIt();
        PlayThrough(chest);
        Tap("keep");
        On<GenericPopupViewController>();
        Tap("OK");
        Assert.False(chest.ViewSceneObject.Exists());
        Assert.Equal((0, "a"), (Account.Wallet.Gold, Account.Chests.Data.MatchChests[0].ReRollId));
    }

    [Fact]
    public void A_chest_that_nobody_can_open_stays_where_it_is()
    {
        // The refusal comes before any reward exists. The account must be left untouched, so the
        // slot still holds chest_2 after the popup.
        Answer("metagame.chestHandler.openMatchChest", static _ => throw new RequestException(QuenzaCodes.PreconditionFailed, "no"));
        var chest = OpenIt();
        On<GenericPopupViewController>();
        Tap("OK");
        Assert.False(chest.ViewSceneObject.Exists());
        Assert.Equal("chest_2", Account.Chests.Data.MatchChests[0].Type);
    }

    [Fact]
    public void A_stage_that_is_put_away_is_quiet()
    {
        Answer("metagame.chestHandler.openFreeChest", static _ => throw new RequestException(QuenzaCodes.PreconditionFailed, "no"));
        Open<MainMenuController>();
        Tap("Free");
        WaitFor<GenericPopupViewController>();
        // The popup can be on top before its button takes taps, so the test advances in small
        // steps until it does.
        Patience.Until(() => CanTap("OK"), () => Wait(0.02));

        Tap("OK");
        Wait(2);
        On<MainMenuController>();
        // Two seconds after closing, nothing in the log may mention a routine, so the stage must
        // not start or continue any once it is put away.
        Assert.DoesNotContain(Logged, static entry => entry.Text.Contains("routine", StringComparison.Ordinal));
    }

    [Fact]
    public void An_empty_chest_is_owned_up_to()
    {
        // The request succeeds, but without rewards there is nothing to play. The player gets a
        // popup, and the ceremony closes after OK instead of waiting for taps.
        Answer("metagame.chestHandler.openMatchChest", static _ => new OpenMatchChestAnswer { MatchChests = { new DataChest(), new DataChest() } });
        var chest = OpenIt();
        Wait(1);
        On<GenericPopupViewController>();
        Tap("OK");
        Wait(2);
        Assert.False(chest.ViewSceneObject.Exists());
    }

    [Fact]
    public void A_piggy_bank_breaks_like_a_chest()
    {
        Answer("metagame.piggyBankHandler.openPiggyBank", static _ => new OpenPiggyBankAnswer
        {
            PiggyBank = new DataPiggyBank(),
            Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 30 } },
        });
        // The piggy bank is wrapped as a chest of its own type, so it goes through the same
        // ceremony although another route answers it.
        var bank = Open<OpenChestViewController>(Account, new ChestOpening(new MetagameChest(Account, ChestType.PiggyBank, 0, new DataChest { Type = "piggy_bank", League = 1 }), "test"));
        PlayThrough(bank);
        See("x30");
        Assert.False(Shows("reroll"));
        Tap("keep");
        Assert.False(bank.ViewSceneObject.Exists());
    }

    [Fact]
    public void Nobody_waits_for_ever_for_what_will_not_be_answered()
    {
        var bank = Open<OpenChestViewController>(Account, new ChestOpening(new MetagameChest(Account, ChestType.PiggyBank, 0, new DataChest { Type = "piggy_bank", League = 1 }), "test"));
        Wait(1);
        // This test scripts no reply for the piggy bank. Dropping the queue ends the pending
        // request, and the screen must react with a popup that can be closed.
        Runtime.Get<MetagameClientQueue>().ClearAllRequests();
        Wait(1);
        Tap("OK");
        Wait(1);
        Assert.False(bank.ViewSceneObject.Exists());
    }

    [Fact]
    public void What_a_promotion_has_doubled_counts_up()
    {
        Answer("metagame.chestHandler.openMatchChest", static _ => new OpenMatchChestAnswer
        {
            Rewards =
            {
                new Reward
                {
                    Category = RewardCategory.Currency, Type = "soft", Amount = 500,
                    Metadata = new RewardMetadata { Multipliers = { new MultiplierMetadata { Category = "coinrush", AmountBefore = 250, AmountAfter = 500, Multiplier = 2 } } },
                },
            },
            MatchChests = { new DataChest(), new DataChest() },
        });
        var chest = OpenIt();
        Wait(1.5);
        Tap("screen");
        Wait(0.6);
        // The count starts from the amount before the promotion. Shortly after the tap 250 is on
        // show, and two seconds later 500, made up of the base 250 and the added 250.
        See("x250");
        Wait(2);
        See("x500", "Coin rush x2", "Base amount", "250", "+250");
        PlayThrough(chest);
        On<GachaSummaryScreenViewController>();
        See("x500");
    }

    [Fact]
    public void Tokens_fly_to_their_bar_one_by_one_and_none_into_the_next_reward()
    {
        // The cat has 12 tokens from the constructor, and 14 more make the 26 expected on the bar.
        // The second reward is there so that something is still to come; its amount is 0, as
        // nothing was drawn.
        Pay(new Reward { Category = RewardCategory.Character, Type = "cat", Amount = 14 }, Reward());
        OpenIt();
        Wait(1.5);
        Tap("screen");
        Assert.True(Comes(() => Shows("bar")));
        See("Rewards to come", "1");
        var (flight, seen) = (Runtime.Scenes.FindFirst<UITween_CurrenciesToTarget>()!, new HashSet<EngineObject>());
        // Samples 150 steps of 0.01 seconds, or 1.5 seconds. The set collects each distinct token
        // that was ever in flight, since they start one by one and a single look would miss some:
        // 10 in all, and none left at the end.
        for (var frame = 0; frame < 150; frame++)
        {
            Wait(0.01);
            seen.UnionWith(flight.Pool);
        }

        Assert.Equal((10, 0), (seen.Count, flight.Pool.Count));
        See("26/10");

        // Starts the flight again and moves on at once, so tokens are in the air when the next
        // reward arrives. They have to be cleared away and not carried over.
        flight.Play();
        Tap("screen");
        See("Gold");
        Assert.Empty(flight.Pool);
    }

    [Fact]
    public void The_level_that_an_item_has_reached_stands_beside_its_bar()
    {
        ItemRules.Earn(Account, "trophy_belt", "cat", 1, 0);
        Pay(new Reward { Category = RewardCategory.Item, Type = "trophy_belt", ReceiverChar = "cat", Amount = 1 });
        PlayThrough(OpenIt());
        On<GachaSummaryScreenViewController>();
        See("Level up!", "4");
        Assert.True(Find<TokenProgressBarView>("bar").HasRisen);
    }

    [Fact]
    public void From_home_a_chest_opens_on_a_stage_of_its_own_and_gold_flies_home_with_the_player()
    {
        var home = Open<MainMenuController>(Account);
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        Account.Player.Touch();
        Tap("chest0");
        var chest = WaitFor<OpenChestViewController>();
        // The back key must not leave the ceremony halfway: the chest is still played through and
        // kept afterwards.
        GoBack();
        PlayThrough(chest);
        Tap("keep");
        WaitFor<MainMenuController>();
        // Compares the instance, so the player returns to the same home screen and not to a new
        // one. The stage built for the opening must be gone as well.
        Assert.Equal(home, Top);
        Assert.Equal(100, Account.Wallet.Gold);
        Assert.Null(Runtime.Scenes.FindFirst<ChestStage>());
    }

    [Fact]
    public void A_good_chest_is_the_moment_to_ask_what_the_player_thinks()
    {
        Open<MainMenuController>(Account);
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        Account.Player.Touch();
        // Clears the way for the rating question: another reminder is switched off, enough matches
        // are counted and a new skin is noted, all before the chest is opened from home.
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
        PlayerPreferences.NumberOfMatchesPlayed = 20;
        Runtime.Get<PlayerPreferencesVolatile>().WonNewSkin = true;
        Tap("chest0");
        PlayThrough(WaitFor<OpenChestViewController>());
        Tap("keep");
        WaitFor<RatingViewController>();
        // The rating screen interrupts the way home, and the gold on display must already agree
        // with the account by then.
        Assert.Equal(Account.Wallet.Gold, Runtime.Get<WalletController>().Gold);
    }

    [Fact]
    public void Whoever_is_called_away_has_what_was_his_and_finds_the_rest_in_the_chest()
    {
        // Without a re-roll the draw is final, so leaving at the summary still brings its 100
        // gold. With one, the second round's 200 stay in the chest and the wallet does not change.
        // In neither case is anything committed.
        foreach (var offered in (ReRollData?[])[null, new ReRollData { IsEnabled = true, Limit = 1 }])
        {
            _free = offered;
            Offer();
            // The first round emptied the slot, so the second needs a fresh chest.
            Account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_2", League = 1, UnlockTimestamp = 1 };
            var before = Account.Wallet.Gold;
            var chest = OpenIt();
            PlayThrough(chest);
            On<GachaSummaryScreenViewController>();
            chest.Destroy();
            Wait(1);
            Assert.Equal((before + (offered == null ? 100 : 0), 0), (Account.Wallet.Gold, _kept));
            Assert.Equal(Account.Wallet.Gold, Runtime.Get<WalletController>().Gold);
            // A flag left standing would outlive the destroyed screen, so it is checked after each
            // round.
            Assert.False(Runtime.Get<PlayerPreferencesVolatile>().IsOpeningChest);
        }
    }

    [Fact]
    public void What_comes_after_the_player_was_called_away_is_in_the_wallet()
    {
        var answer = new TaskCompletionSource<IMessage>();
        // The reply is held back until the screen has been destroyed. The reward must still reach
        // both the account and the gold on display, so crediting it cannot depend on the screen
        // being alive.
        Answer("metagame.chestHandler.openMatchChest", answer.Task);
        OpenIt().Destroy();
        Wait(0.5);
        answer.SetResult(new OpenMatchChestAnswer { Rewards = { Draw() }, MatchChests = { new DataChest(), new DataChest() } });
        Wait(0.5);
        Assert.Equal((100, 100), (Account.Wallet.Gold, Runtime.Get<WalletController>().Gold));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Chests_report_what_they_have_cost_and_brought(bool canDrawAgain)
    {
        if (canDrawAgain)
        {
            _free = new ReRollData { IsEnabled = true, Limit = 1 };
            Offer();
        }

        var reports = new Platform.Tests.RemoteSettings.RecordedAnalytics();
        Runtime.Get<GameAnalytics>().AddLogger(reports);
        Account.Wallet.EarnGems(100);
        // With 720 seconds left the chest is not ready, and opening it costs 2 gems, which takes
        // the wallet from 100 to 98.
        Account.Chests.Data.MatchChests[0].UnlockTimestamp = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 720;
        OpenIt();
        Wait(1);
        // The purchase must be reported before the opening. Both reports are due while the
        // ceremony is still running, and they are the same whether or not another draw is offered.
        Assert.Equal(["BuyOpenChest", "OpenChest"], reports.Events.Select(static text => text.Split(' ')[0]).Where(static name => name.EndsWith("OpenChest", StringComparison.Ordinal)));
        Assert.Contains(reports.Events, static text => text.StartsWith("CurrencyVariation hard 98 -2 ", StringComparison.Ordinal));
        Assert.Contains(" 2 chest_chest_2 1 1 10080 test 100 100 98 -2", reports.Events.Last(static text => text.StartsWith("OpenChest", StringComparison.Ordinal)));
    }

    /// <summary>
    /// Replaces the reply of the open route with fixed rewards and two empty slots. Call it before
    /// OpenIt, which sends the request.
    /// </summary>
    private void Pay(params Reward[] rewards) =>
        Answer("metagame.chestHandler.openMatchChest", _ => new OpenMatchChestAnswer { Rewards = { rewards }, MatchChests = { new DataChest(), new DataChest() } });

    /// <summary>
    /// Switches on the client's side of the free re-roll: the test group plus a promotion that
    /// began 10 seconds ago and runs for 10,000 more. It goes together with _free, which holds the
    /// terms in the server's reply, and has to run before the chest opens.
    /// </summary>
    private void Offer()
    {
        var now = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now();
        Account.Get<DataAbTests>().Data.Groups["free_re_roll_chest"] = "true";
        Account.Get<DataAbTests>().Touch();
        Account.Get<LiveopsPromos>().Replace(new LiveopsPromos { RerollInstance = new ReRollSpec { FreeData = new FreeReRollData { StartDate = now - 10, EndDate = now + 10000, Limit = 1 } } });
    }

    private OpenChestViewController OpenIt() =>
        Open<OpenChestViewController>(Account, new ChestOpening(ChestRules.Find(Account, ChestType.MatchChest, 0)!, "test"));

    /// <summary>Taps through the ceremony as fast as fingers can, until another screen waits for an answer.</summary>
    private void PlayThrough(ChestCeremonyController chest)
    {
        // Gives up after 200 taps, or 10 seconds, without failing, so callers have to check which
        // screen they have reached. The loop ends as soon as anything covers the ceremony.
        for (var i = 0; i < 200 && Top == chest; i++)
        {
            Find<Button>("screen").Click();
            Wait(0.05);
        }

        Wait(1);
    }

    private Reward Draw()
    {
        _draws++;
        return Reward();
    }

    private Reward Reward() => new() { Category = RewardCategory.Currency, Type = "soft", Amount = (uint)(100 * _draws) };
}
