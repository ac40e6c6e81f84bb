/*
 * Plays the duck shooting game through its screens, from paying the way in to shots, jackpots,
 * arrow offers and the end of the game. Play prepares the account and opens the board, Hide
 * scripts what the next shots uncover, and Shoot taps a duck. Wait moves the game's time on, so
 * tests can look at a moment in the middle of an animation. Note records requests in _asked, which
 * lets tests prove what the server was asked and what it was not. As an analytics logger the class
 * also gathers the game's reports in _reports.
 */
using System.Numerics;
using Engine.Ui;
using Game.Account.Blasts;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Blasts;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Blasts;

public sealed class BlastTests : ScreenTest, IAnalyticsLogger
{
    private const string Handler = "metagame.blastHandler.";

    /// <summary>
    /// Selects the parameters that go into a recorded report and fixes their order, so the expected
    /// texts do not depend on the order in the dictionary. Keys outside this list are dropped.
    /// </summary>
    private static readonly string[] ToldKeys = ["isFirstBoardEntry", "entryType", "entryPrice", "cardType", "cardReward", "rewards", "cardsDist", "picksVariation", "cost", "usdCost"];

    /// <summary>
    /// Holds just what a handler passes to Note. A route answered without Note, such as enterBoard
    /// in the test of the reports, leaves no trace here.
    /// </summary>
    private readonly List<string> _asked = [];
    private readonly List<string> _reports = [];

    [Fact]
    public void A_duck_falls_when_the_arrow_has_arrived_and_its_gold_comes_after_that()
    {
        Play(board: 1, flips: 1);
        Hide(Gold(80));
        See("2,480", "3");
        Assert.True(Duck(3).IsStanding);
        Shoot(3);
        // The arrow is in the air for between 0.2 and 0.4 seconds. By about one second the prize
        // is visible and the arrow spent, but the gold still reads 2,480; the 80 is added to the
        // display later.
        Wait(0.2);
        Assert.True(Duck(3).IsStanding);
        Wait(0.2);
        Assert.False(Duck(3).IsStanding);
        Wait(0.6);
        See("2,480", "2", "x80");

        // A shot is ignored while the last one is still flying.
        Shoot(4);
        Wait(0.7);
        Assert.True(Duck(4).IsStanding);
        See("2,480");
        Wait(3);
        See("2,560");
        // The shot at duck 4 during the flight sent no request. The same shot works once the first
        // one has run its course.
        Assert.Equal(["flipSymbol 3"], _asked);
        Shoot(4);
        Wait(0.5);
        Assert.False(Duck(4).IsStanding);
    }

    [Fact]
    public void The_same_ducks_stand_where_they_stood_and_those_that_were_shot_stay_away()
    {
        Play(board: 3, flips: 2);
        var before = Looks();
        Assert.Equal(12, before.Length);
        // With two flips the samples have already taken down the ducks in slots 2 and 4, of the 12
        // on board 3.
        Assert.Equal([2, 4], Enumerable.Range(1, 12).Where(slot => !Duck(slot).IsStanding));
        GoBack();
        Screens.Open<BlastViewController>().Forget();
        Wait(1);
        Assert.Equal(before, Looks());
        Assert.Equal([2, 4], Enumerable.Range(1, 12).Where(slot => !Duck(slot).IsStanding));
    }

    [Fact]
    public void The_way_in_costs_gems_once()
    {
        Play(board: 2, flips: 0);
        Answer(Handler + "enterBoard", _ => Note("enterBoard", new EnterBoardResponse { Picks = 5 }));
        Wait(8);
        // Two taps in a row must lead to one payment, which the single entry in _asked proves.
        TapTwice(Find<PriceButton>("enter"));
        Wait(2);
        See("325", "5");
        Assert.Equal(["enterBoard"], _asked);
        Assert.True(Duck(1).IsStanding);
    }

    [Fact]
    public void Whoever_taps_on_at_the_explanation_has_not_paid_yet()
    {
        Play(board: 2, flips: 0, isNew: true);
        Answer(Handler + "enterBoard", _ => Note("enterBoard", new EnterBoardResponse { Picks = 5 }));
        Wait(5);
        // Tapping on at the place of the explanation's button must not carry over to the button
        // for entering; the request may go out after the deliberate tap alone.
        TapOn("gotIt");
        Assert.Empty(_asked);
        Tap("enter");
        Assert.Equal(["enterBoard"], _asked);
    }

    [Fact]
    public void A_jackpot_is_celebrated_and_leads_to_the_next_board()
    {
        Play(board: 1, flips: 1);
        Hide(Gold(500), BlastExtension.JackpotSymbol, new() { Action = BlastNextAction.ActionMoveBoard, NextBoard = "2" });
        Shoot(3);
        WaitFor<BlastJackpotCelebrationViewController>();
        See("Great shot!", "+500");
        Tap("collect");
        WaitFor<RewardViewController>();
        // Taps through the reward screens, however many there are. The limit of 100 rounds of half
        // a second keeps the test from running for ever if they do not end.
        for (var i = 0; i < 100 && Top is RewardViewController; i++)
        {
            if (Shows("screen"))
                Find<Button>("screen").Click();

            Wait(0.5);
        }

        Wait(3);
        Assert.Equal("2", BlastRules.Find(Account)!.CurrentBoard.Id);
        // The second board has nine ducks, and they stand although one was shot on the first
        // board.
        Assert.All(Enumerable.Range(1, 9), slot => Assert.True(Duck(slot).IsStanding));
        Assert.Equal([BlastLevelItemState.Completed, BlastLevelItemState.Active, BlastLevelItemState.Locked], Runtime.Scenes.FindFirst<BlastLevelsView>()!.Levels.Take(3).Select(static level => level.State));
        // The jackpot's 500 on top of 2,480 makes 2,980.
        See("2", "2,980");
    }

    [Fact]
    public void Who_has_no_arrow_left_is_asked_twice_before_he_gives_the_board_up()
    {
        // Three flips leave a single arrow, so the shot below uses up the last one.
        Play(board: 1, flips: 3);
        Hide(new Reward { Category = RewardCategory.Empty }, BlastExtension.EmptySymbol);
        Answer(Handler + "exitBoard", _ => Note("exitBoard", new DefaultAnswer()));
        Shoot(3);
        Wait(3);
        GoBack();
        On<BlastOfferPopupViewController>();
        See("x20");
        // Going back from the offer opens a question. "Keep playing" returns to the offer, and
        // "Give up" is what sends exitBoard; going back by itself must not.
        GoBack();
        Tap("Keep playing");
        On<BlastOfferPopupViewController>();
        Assert.Equal(["flipSymbol 3"], _asked);
        GoBack();
        Tap("Give up");
        Wait(2);
        On<BlastViewController>();
        Assert.Equal(["flipSymbol 3", "exitBoard"], _asked);
        // The board can be entered anew after giving up, and since there is nothing left to lose
        // the next step back leaves at once.
        Assert.True(Shows("enter"));
        GoBack();
        Assert.IsNotType<BlastViewController>(Top);
    }

    [Fact]
    public void Whose_offer_goes_without_his_word_keeps_the_board()
    {
        Play(board: 1, flips: 3);
        Hide(new Reward { Category = RewardCategory.Empty }, BlastExtension.EmptySymbol);
        Answer(Handler + "exitBoard", _ => Note("exitBoard", new DefaultAnswer()));
        Shoot(3);
        Wait(3);
        // Shooting without an arrow opens the offer and sends no flipSymbol.
        Shoot(5);
        Wait(0.6);
        // Closes the popup from code, without an answer from the player. That must not count as
        // giving up, so exitBoard may not appear in _asked.
        On<BlastOfferPopupViewController>().DismissViewController(static left => left.Destroy());
        Wait(1);
        On<BlastViewController>();
        Assert.Equal(["flipSymbol 3"], _asked);
    }

    [Theory]
    [InlineData(PaymentCourse.Paid, 20)]
    [InlineData(PaymentCourse.PaidLate, 20)]
    [InlineData(PaymentCourse.Cancelled, 0)]
    [InlineData(PaymentCourse.Disputed, 0)]
    public void Who_buys_arrows_goes_on_where_he_was(PaymentCourse course, int bought)
    {
        // The first function turns the order into a receipt, the second plays the server that
        // checks it. A price other than 600 yields "bad" and is refused, so the paid cases also
        // prove that the right price was ordered.
        Runtime.Set<IPayments>(new StandInPayments(static order => Task.FromResult(order.Price == 600 ? "good" : "bad"), receipt =>
        {
            Hear(receipt == "good" ? IShop.ReceiptValidated : IShop.ReceiptInvalid, new DefaultAnswer { Code = receipt });
            return Task.CompletedTask;
        })
        { Course = course });
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Play(board: 1, flips: 3);
        Hide(new Reward { Category = RewardCategory.Empty }, BlastExtension.EmptySymbol);
        Shoot(3);
        Wait(3);
        Shoot(5);
        Wait(0.6);
        On<BlastOfferPopupViewController>();
        TapTwice(Find<PriceButton>("buy"));
        Wait(8);
        Assert.Equal((uint)bought, BlastRules.Find(Account)!.Picks);
        Assert.Contains("BlastOfferImpression picksVariation=20 cost=6", _reports);
        // A payment that failed leaves the offer open with its button ready for another try.
        if (bought == 0)
        {
            On<BlastOfferPopupViewController>();
            Assert.True(CanTap("buy"));
            return;
        }

        On<BlastViewController>();
        See("20");
        // Aims at the duck that could not be shot before the purchase, to show that the new arrows
        // can be used at once.
        Shoot(5);
        Wait(0.5);
        Assert.Equal(["flipSymbol 3", "flipSymbol 5"], _asked);
    }

    [Fact]
    public void Who_has_paid_for_arrows_may_leave_before_they_come_and_keeps_the_board()
    {
        // The receipt is accepted here but no validation is ever heard, so the arrows stay on
        // their way for the whole test.
        Runtime.Set<IPayments>(new StandInPayments(static _ => Task.FromResult("late"), static _ => Task.CompletedTask));
        Play(board: 1, flips: 1);
        RunOut();
        GoBack();
        TapTwice(Find<PriceButton>("buy"));
        Wait(5);
        // Five seconds after the payment the way back is still held at the offer. After six more
        // it leads to the board and then home, with neither a question nor an exitBoard request.
        GoBack();
        On<BlastOfferPopupViewController>();
        Wait(6);
        GoBack();
        On<BlastViewController>();
        GoBack();
        Assert.IsType<MainMenuController>(Top);
        Assert.Empty(_asked);
    }

    [Fact]
    public void Paid_arrows_are_not_offered_again_while_they_are_on_their_way()
    {
        Runtime.Set<IPayments>(new StandInPayments(static _ => Task.FromResult("late"), static _ => Task.CompletedTask));
        Play(board: 1, flips: 1);
        RunOut();
        Shoot(3);
        Wait(0.6);
        TapTwice(Find<PriceButton>("buy"));
        Wait(6);
        Wait(6);
        GoBack();
        // There is still no arrow, but as one purchase is pending this shot must not bring the
        // offer up again.
        Shoot(3);
        Wait(0.6);
        On<BlastViewController>();
        // The message names the same receipt as the payment, which is what brings the 20 arrows at
        // last.
        Hear(IShop.ReceiptValidated, new DefaultAnswer { Code = "late" });
        Wait(1);
        See("20");
    }

    [Fact]
    public void A_grand_prize_that_the_player_has_got_elsewhere_is_replaced_before_he_sees_it()
    {
        Play(board: 1, flips: 1);
        // Answers with a copy of the account's own state, so that asking again does not itself end
        // the game.
        Answer(Handler + "getBlasts", _ => Note("getBlasts", Account.Get<GetBlastsResponse>().Data.Clone()));
        (Account.Player.Data.MaxTrophies, BlastRules.Find(Account)!.Boards[^1].Jackpot) = (9000, new Reward { Category = RewardCategory.Skin, Type = "cat", Amount = 1 });
        Account.AbTests.Data.Groups["blast_enabled"] = "true";
        GoBack();
        Wait(1);
        // The skin is not owned yet, so coming home gives no reason to ask the server again.
        Assert.Empty(_asked);
        // The character is earned before its skin. Together they make the last board's jackpot
        // worthless to the player, and the next return home must fetch the boards anew.
        CharacterRules.Earn(Account, "cat", 1);
        CharacterRules.EarnSkin(Account, "cat", 1);
        Screens.Open<ShopViewController>().Forget();
        Wait(1);
        GoBack();
        Wait(1);
        Assert.Equal("getBlasts", _asked[0]);
    }

    [Fact]
    public void Whoever_is_at_home_as_the_ducks_come_sees_them_even_if_he_has_just_arrived()
    {
        Answer(Handler + "getBlasts", _ => Note("getBlasts", new GetBlastsResponse()));
        (Account.Player.Data.Tutorial, Account.Player.Data.MaxTrophies) = ((uint)MetagameTutorialStepType.Complete, 9000);
        Account.AbTests.Data.Groups["blast_enabled"] = "true";
        Open<MainMenuController>(Account);

        // It was noon, and the ducks come at midnight.
        Wait(12 * 60 * 60 - 5 * 60);
        Screens.Open<ShopViewController>().Forget();
        Wait(1);
        GoBack();
        Wait(1);
        Assert.Equal(2, _asked.Count);
        Wait(6 * 60);
        Assert.Equal(3, _asked.Count);
    }

    [Fact]
    public void Reports_tell_what_a_board_has_brought()
    {
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Play(board: 1, flips: 0);
        Answer(Handler + "enterBoard", static _ => new EnterBoardResponse { Picks = 4 });

        // The tap that closes a tooltip also presses the button.
        Wait(1);
        TapTwice(Find<PriceButton>("enter"));
        Wait(2);
        // The prize is scripted anew for each shot, because Hide fixes the reward when it is
        // called and takes the slot from the request.
        foreach (var (slot, gold) in ((int, uint)[])[(1, 100), (2, 50), (3, 0)])
        {
            Hide(gold == 0 ? new Reward { Category = RewardCategory.Empty } : Gold(gold), gold == 0 ? BlastExtension.EmptySymbol : BlastExtension.RewardSymbol);
            Shoot(slot);
            Wait(4);
        }

        Hide(new Reward { Category = RewardCategory.Empty }, BlastExtension.JackpotSymbol, new() { Action = BlastNextAction.ActionMoveBoard, NextBoard = "2" });
        Shoot(4);
        WaitFor<BlastJackpotCelebrationViewController>();
        Tap("collect");
        Wait(2);
        // The four arrows make up the summary of the board: 100 and 50 gold add up to 150, and the
        // jackpot counts with the two gold ducks in rewards:3, beside one empty card. The move to
        // board 2 reports a free entry.
        Assert.Equal(
            [
                "BlastEntrance entryType=paid entryPrice=20 picksVariation=4",
                "BlastBoardStart isFirstBoardEntry=True entryType=paid entryPrice=20",
                "BlastCardClicked cardType=Reward cardReward=Currency:soft:100",
                "BlastCardClicked cardType=Reward cardReward=Currency:soft:50",
                "BlastCardClicked cardType=Empty cardReward=Empty:empty:0",
                "BlastCardClicked cardType=Jackpot cardReward=Empty:empty:0",
                "BlastBoardEnded rewards=Currency:soft:150,Empty::0 cardsDist=empty:1,rewards:3 picksVariation=4",
                "BlastBoardStart isFirstBoardEntry=True entryType=free entryPrice=0",
            ],
            _reports);
    }

    [Fact]
    public void Time_ends_the_game_and_whatever_is_offered_for_it()
    {
        Play(board: 1, flips: 3);
        Hide(new Reward { Category = RewardCategory.Empty }, BlastExtension.EmptySymbol);
        Shoot(3);
        Wait(3);
        GoBack();
        On<BlastOfferPopupViewController>();
        // Goes past the end of the game while the offer is open. The popup and the board must both
        // give way to the home screen, without an exitBoard request.
        Sleep(TimeSpan.FromHours(53));
        Wait(1);
        Assert.IsType<MainMenuController>(Top);
        See("The ducks have flown off. Any arrows left are good for next time.");
        Assert.Equal(["flipSymbol 3"], _asked);
    }

    [Fact]
    public void The_balloon_about_the_jackpot_leaves_all_ducks_in_sight()
    {
        Play(board: 5, flips: 1);
        Wait(2.5);
        var corners = new Vector3[4];
        Runtime.Scenes.FindAll<TooltipView>().Single(static balloon => balloon.Showing).GetBalloonContainer().GetWorldCorners(corners);
        // The first corner stands for the balloon's lower edge; the 15 ducks of board 5 must have
        // their targets below it.
        Assert.All(Enumerable.Range(1, 15), slot => Assert.True(Duck(slot).Target.Position.Y < corners[0].Y));
    }

    [Fact]
    public void A_question_about_a_game_that_is_over_goes_with_it()
    {
        Play(board: 1, flips: 1);
        RunOut();
        GoBack();
        // The first step back opens the offer, the second the question whether to give up. Both
        // must go when the time is over.
        GoBack();
        On<GenericPopupViewController>();
        Wait(53 * 60 * 60);
        Assert.IsType<MainMenuController>(Top);
    }

    [Fact]
    public void Whoever_goes_for_more_gems_is_asked_first_whether_he_gives_the_board_up()
    {
        Play(board: 1, flips: 1);
        RunOut();
        Answer(Handler + "exitBoard", _ => Note("exitBoard", new DefaultAnswer()));
        // Leaving for the shop counts as leaving the board, so the first tap brings the offer.
        // After giving up, the same button leads straight to the shop.
        Tap("gems");
        On<BlastOfferPopupViewController>();
        GoBack();
        Tap("Give up");
        Wait(2);
        Tap("gems");
        Wait(1);
        On<ShopViewController>();
        Assert.Equal(["exitBoard"], _asked);

        // Going back from the shop leads to the board, with the bought gems.
        GoBack();
        On<BlastViewController>();
    }

    [Fact]
    public void Nobody_is_kept_on_a_board_for_which_no_arrows_are_sold()
    {
        Play(board: 1, flips: 1);
        // Done before RunOut, so that the screen finds no offer when it learns that the arrows are
        // gone. One step back must then be enough to get home.
        BlastRules.Find(Account)!.GetCurrentBoard()!.Offers.Clear();
        RunOut();
        GoBack();
        Assert.IsType<MainMenuController>(Top);
    }

    [Fact]
    public void The_player_sees_whom_he_aims_at_until_a_slow_server_answers()
    {
        Play(board: 1, flips: 1);
        var answer = new TaskCompletionSource<IMessage>();
        Answer(Handler + "flipSymbol", answer.Task);
        Shoot(3);
        // Far longer than an arrow's flight, yet the duck stands and stays marked, since its fate
        // depends on the answer.
        Wait(4);
        Assert.True(Duck(3) is { IsStanding: true, IsAimedAt: true });
        // Neither going back nor the gem button may leave the board while the shot is unanswered.
        GoBack();
        Tap("gems");
        On<BlastViewController>();
        answer.SetResult(new BlastFlipSymbolAnswer
        {
            Symbol = new() { SlotIndex = 3, Type = BlastExtension.RewardSymbol, Reward = Gold(80) },
            CollectedRewards = { Gold(80) },
            NextAction = new() { Action = BlastNextAction.ActionStaySameBoard },
        });
        Wait(1);
        Assert.True(Duck(3) is { IsStanding: false, IsAimedAt: false });
    }

    [Fact]
    public void Only_the_last_board_has_the_grand_prize_also_for_who_is_there_before_he_hears_of_it()
    {
        Play(board: 4, flips: 1);
        // The account moves to board 5 before the answer is returned. The celebration must still
        // be that of board 4, from which the shot came, and not that of the grand prize.
        Hide(Gold(500), BlastExtension.JackpotSymbol, new() { Action = BlastNextAction.ActionMoveBoard, NextBoard = "5" }, () => BlastRules.MoveTo(Account, "5"));
        Shoot(3);
        WaitFor<BlastJackpotCelebrationViewController>();
        See("Great shot!");
    }

    [Fact]
    public void After_a_refusal_the_player_is_told_and_the_next_look_asks_anew()
    {
        Play(board: 1, flips: 1);
        Answer(Handler + "flipSymbol", _ => throw new RequestException(QuenzaCodes.PreconditionFailed, "down already"));
        Shoot(3);
        Wait(0.5);
        See("QOR-412");
        Tap("OK");
        Assert.IsType<MainMenuController>(Top);
        // With the active game dropped from the cache, the next look has to fetch it from the
        // server instead of showing the refused state.
        Assert.False(Runtime.Get<MetagameCacheCollection>().BlastCache.HasActiveBlast);
    }

    /// <summary>
    /// Writes an event as its name followed by key=value pairs. Parameters that an event does not
    /// carry are left out instead of failing.
    /// </summary>
    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId.StartsWith("Blast", StringComparison.Ordinal))
            _reports.Add($"{eventId} {string.Join(' ', ToldKeys.Where(parameters.ContainsKey).Select(key => $"{key}={parameters[key]}"))}");
    }

    private static Reward Gold(uint amount) => new() { Category = RewardCategory.Currency, Type = "soft", Amount = amount };

    /// <summary>Takes away the player's last arrows.</summary>
    private void RunOut()
    {
        // Writing Picks does not go through the server, so Touch marks the data as changed and the
        // short wait lets the open screen take it in.
        BlastRules.Find(Account)!.Picks = 0;
        Account.Get<GetBlastsResponse>().Touch();
        Wait(0.1);
    }

    private Screens Screens => Runtime.Get<Screens>();

    /// <summary>
    /// The account and the onboarding flag must be ready before the screen opens, as they decide
    /// what it shows first. Flips are the shots already made on the board: with one flip on board
    /// 1, three arrows are left.
    /// </summary>
    private void Play(int board, int flips, bool isNew = false)
    {
        var account = Account;
        account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        BlastSamples.Furnish(account, board, flips);
        PlayerPreferences.HasSeenBlastOnboarding = !isNew;
        Open<BlastViewController>(account);
        Wait(1);
    }

    /// <summary>
    /// Scripts the answer to the coming shots until it is called again. The slot is taken from the
    /// request, so the caller need not know which duck will be hit. An empty reward is shown on the
    /// card but not listed as collected, and without a next action the player stays on the board.
    /// The before action runs while the request is being handled, ahead of the answer.
    /// </summary>
    private void Hide(Reward reward, string type = BlastExtension.RewardSymbol, BlastFlipSymbolAnswer.Types.NextAction? next = null, Action? before = null) => Answer(Handler + "flipSymbol", request =>
    {
        var slot = ((BlastFlipSymbolArgs)request).SlotIndex;
        before?.Invoke();
        return Note($"flipSymbol {slot}", new BlastFlipSymbolAnswer
        {
            Symbol = new() { SlotIndex = slot, Type = type, Reward = reward },
            CollectedRewards = { reward.Category == RewardCategory.Empty ? [] : [reward] },
            NextAction = next ?? new() { Action = BlastNextAction.ActionStaySameBoard },
        });
    });

    /// <summary>
    /// Hands the answer back unchanged, so that a handler can record and reply in one expression.
    /// </summary>
    private T Note<T>(string asked, T answer)
    {
        _asked.Add(asked);
        return answer;
    }

    /// <summary>
    /// Tests and requests count slots from one, while the views count from zero: Duck(3) is the
    /// view with SlotId 2. Single throws if no such duck is on the board.
    /// </summary>
    private DuckView Duck(int slot) => Runtime.Scenes.FindAll<DuckView>().Single(duck => duck.SlotId == slot - 1);

    /// <summary>
    /// Sorted by slot, because the order in which the scene yields its ducks should not decide
    /// whether two boards look the same.
    /// </summary>
    private string[] Looks() => [.. Runtime.Scenes.FindAll<DuckView>().OrderBy(static duck => duck.SlotId).Select(static duck => duck.DuckId)];

    /// <summary>Taps a duck without waiting for the result.</summary>
    private void Shoot(int slot)
    {
        TapTwice(Duck(slot).Target.GetComponent<Button>()!);
        // Lets one frame pass, so the shot has begun when the test goes on. The divisor must stay
        // a floating-point number, since 1 / 60 in whole numbers would be 0.
        Wait(1 / 60.0);
    }
}
