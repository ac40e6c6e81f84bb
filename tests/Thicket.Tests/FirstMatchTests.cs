/*
 * Runs whole game programs as new players and follows them through the tutorial match, the two
 * lessons after it and the way home. Begin starts a program, chooses the cat and returns once the
 * tutorial is at WeaponsStep, with a Novice component in the scene whose Whim, Slowness and
 * MayHeal bend the player's habits. Play then only waits for the finish and measures the time.
 * Tests about what comes later call Choose and EndFirstMatch instead, which complete the step
 * without a fight, and then restart the program. Clicks on scene elements and changes to the match
 * are made inside a scope of Runtime.Enter, and waiting happens outside of it.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Players;
using Game.Account.Tutorials;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Metagame.Teams;
using Game.Platform.Links;
using Game.Screens.Home;
using Game.Screens.Hud;
using Game.Screens.Matches;
using Game.Screens.Modes;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Teams;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;
using Thicket.Views;
using Finger = Game.Screens.Tests.Finger;
using MatchType = Game.Match.Flow.MatchType;
using Player = Game.Metagame.Players.Player;

namespace Thicket.Tests;

/// <summary>New players with different habits play their very first match.</summary>
public sealed class FirstMatchTests : AccountsTest
{
    /// <summary>
    /// Behaviour may be null, and the ! checks nothing, so read this only while a match with the
    /// player's own animal is running.
    /// </summary>
    private static PlayerController Own => Runtime.Current.Get<MainPlayerHolder>().Behaviour!;

    /// <summary>
    /// Each read searches the scenes anew. Callers wait for the finish with Play first, because a
    /// missing view would fail at CanLeave instead of counting as "not yet".
    /// </summary>
    private static GameplayWinnerView Winners => Runtime.Current.Scenes.FindFirst<GameplayWinnerView>()!;

    /// <summary>
    /// Null is an expected answer while scenes load. Waiting conditions use patterns such as {
    /// CurrentStep: "BossStep" }, which simply do not match null.
    /// </summary>
    private static OnboardingProgressionRuler? Ruler => Runtime.Current.Scenes.FindFirst<OnboardingProgressionRuler>();

    /// <summary>
    /// Goes the whole way once: win, remove the proposed name, confirm, step back out of the popup,
    /// confirm again, and arrive at home with a random name and no second match.
    /// </summary>
    [Fact]
    public void A_newcomer_wins_his_first_match_and_comes_home()
    {
        using var ann = Begin(out _);
        // The range is in seconds of the program's own clock and starts after Begin, so loading
        // and choosing an animal do not count.
        Assert.InRange(Play(ann), 30, 180);
        // The step has moved on although the player is still in the winner view, so it depends on
        // the finish and not on leaving.
        Assert.Equal(MetagameTutorialStepType.MatchBot1, TutorialRules.GetStep(ann.Account));
        ann.Until(static () => Winners.CanLeave);

        // A tap on the proposed name removes it. Players who type no other one get a new proposal.
        using (ann.Runtime.Enter())
            Winners.GetComponentsInChildren<Button>().Single(static button => button.Name == "cover").Click();

        // The first confirmation opens a popup. Going back from it must leave the winner view
        // usable, which the second GoOn proves.
        GoOn();
        ann.Until(() => ann.Top is GenericPopupViewController);
        ann.GoBack();
        ann.Wait(1);
        GoOn();
        ann.WaitForHome();

        // A second tap at the same place must not start the next match, whose button is there now.
        ann.Wait(0.2);
        // This sends a mouse click at the button's place instead of calling Button.Click, so the
        // tap goes the same way as a player's.
        using (ann.Runtime.Enter())
            Click(Runtime.Current.Scenes.FindAll<Button>().Single(static button => button.Name == "battle").Transform);

        // Had the tap got through, a match or another view would have replaced the main menu
        // within this second.
        ann.Wait(1);
        Assert.True(NameRules.IsRandomName(ann.Account.Player.Data.Name));
        Assert.IsType<MainMenuController>(ann.Top);
        Assert.False(GameCore.Enabled);

        // Enters the runtime for the click alone, because the waits between the two calls must run
        // outside of the scope.
        void GoOn()
        {
            using var _ = ann.Runtime.Enter();
            Winners.GetComponentsInChildren<PrimaryButton>().First().Click();
        }
    }

    /// <summary>The lion explains each weapon, and covers none of them.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Each_weapon_of_the_first_match_has_an_arrow(bool isTouched)
    {
        using var ann = Begin(out var novice, isTouched);
        // A Whim that yields null makes the novice stand still, so WeaponsStep lasts while the
        // arrows are measured. Setting Whim itself to null gives him his own will back.
        novice.Whim = static () => null;
        ann.Wait(3);
        using var _ = ann.Runtime.Enter();
        // Areas are compared in screen pixels, as the speech and the arrows need not share a
        // parent or a scale.
        var speech = FindArea(Runtime.Current.Scenes.FindFirst<DialogView>()!.GetComponentsInChildren<Button>().Single().RectTransform);
        var arrows = Runtime.Current.Scenes.FindAll<PointerView>().Where(static pointer => pointer.IsShown)
            .SelectMany(static pointer => pointer.GetComponentsInChildren<Image>()).Where(static image => image.Name == "arrow").ToList();
        // The exact count also protects the next check, which would pass on an empty list.
        Assert.Equal(3, arrows.Count);
        Assert.DoesNotContain(arrows, arrow => FindArea(arrow.RectTransform).Overlaps(speech));
    }

    /// <summary>
    /// Empties the special before the boss fight, and expects the tutorial to have filled it again
    /// when the fight begins.
    /// </summary>
    [Fact]
    public void The_special_is_ready_when_the_lion_asks_for_it()
    {
        using var ann = Begin(out _);
        ann.Until(static () => Ruler is { CurrentStep: "BossStep" });
        using (ann.Runtime.Enter())
        {
            var inventory = Own.GetComponent<GameInventoryController>()!;
            // The slot gets a tick that is 600 ahead and the skill loses its charges. The
            // assertion below proves that this works, so a usable special later must come from
            // what happens between the two steps.
            inventory.SetTick(InventorySlotType.Special, GameCore.Tick + 600);
            inventory.GetSkillInSlot(InventorySlotType.Special)!.SkillData.Set((short)0, NetworkDataType.CurrentCharges);
            Assert.False(inventory.CanUseSkill(InventorySlotType.Special));
        }

        ann.Until(static () => Ruler is { CurrentStep: "BossFightStep" });
        using var scope = ann.Runtime.Enter();
        Assert.True(Own.GetComponent<GameInventoryController>()!.CanUseSkill(InventorySlotType.Special));
    }

    /// <summary>A player who reads slowly, looks around and misses most shots also wins within a few minutes.</summary>
    [Fact]
    public void Whoever_takes_his_time_wins_as_well()
    {
        using var ann = Begin(out var novice);
        // The novice is slowed by 4, but the upper limit only grows from 180 to 300 seconds, so
        // the match must not become longer in proportion.
        novice.Slowness = 4;
        Assert.InRange(Play(ann), 60, 300);

        // The player goes on pressing weapon keys for a while, and then types a name without tapping the field.
        var input = ann.Runtime.Get<InputState>();
        // Lets go of keys that the novice may still hold from the fight, so that the presses below
        // are the only ones.
        input.ReleaseAll();
        // The counter falls only after rounds in which the view can be left, so at least three
        // presses hit a view that is ready. If CanLeave turns true in the fifth round, the counter
        // goes 3, 2, 1, 0 and the loop ends after the seventh.
        for (var more = 3; more > 0; more -= Winners.CanLeave ? 1 : 0)
        {
            ann.Wait(0.3);
            // A real keyboard sends both a key and a character. The digit must not end up in the
            // name, which has to be exactly "Ann" at the end.
            input.SetKey(Key.Digit2, isDown: true);
            input.TypeText("2");
            ann.Wait(0.1);
            input.SetKey(Key.Digit2, isDown: false);
        }

        // The second without input separates the weapon keys from the name. Enter alone then
        // confirms, with no click on a button.
        ann.Wait(1);
        input.TypeText("Ann");
        ann.Wait(0.1);
        input.SetKey(Key.Enter, isDown: true);
        ann.WaitForHome();
        Assert.Equal("Ann", ann.Account.Player.Data.Name);
    }

    /// <summary>Players who behave strangely at first can still win.</summary>
    [Theory]
    [InlineData("does nothing")]
    [InlineData("runs to the end")]
    [InlineData("stands among his enemies")]
    [InlineData("throws his med-kits away")]
    [InlineData("clicks on what is shown")]
    [InlineData("throws his enemy over the hedge")]
    public void Nobody_is_ever_stuck(string habit)
    {
        // Each habit brings the match into an odd state and checks it there. The shared end below
        // then has to reach the finish from that state.
        using var ann = Begin(out var novice);
        switch (habit)
        {
            case "does nothing":
                novice.Whim = static () => null;
                ann.Wait(120);
                // Two minutes without any action must not move the tutorial past the step at which
                // Begin handed it over.
                Assert.Equal("WeaponsStep", Ruler!.CurrentStep);
                break;
            case "runs to the end":
                // The player runs around the gate and across the sea.
                foreach (var place in (ReadOnlySpan<Vector2>)[new(0, 30), new(16, 0), new(18, 30), new(-18, -20), new(-18, 30)])
                {
                    // Each place is held for 15 seconds. The loop variable is new in each round,
                    // so the lambda keeps its own place.
                    novice.Whim = () => place;
                    ann.Wait(15);
                }

                // Getting to the far end must not count as having done the steps on the way.
                Assert.Equal("WeaponsStep", Ruler!.CurrentStep);
                break;
            case "stands among his enemies":
                ann.Until(static () => Ruler is { CurrentStep: "SparringStep" });
                // He stays at one spot for 90 seconds, here among the sparring partners and below
                // against the boss, and must survive both.
                novice.Whim = static () => new Vector2(0, 11);
                ann.Wait(90);
                Assert.False(Own.GetComponent<HealthController>()!.IsDead());
                // He needs his own will in between, because a player who stands still would not
                // reach BossFightStep.
                novice.Whim = null;
                ann.Until(static () => Ruler is { CurrentStep: "BossFightStep" });
                novice.Whim = static () => null;
                ann.Wait(90);
                Assert.False(Own.GetComponent<HealthController>()!.IsDead());
                break;
            case "throws his med-kits away":
                // Without this, the novice could heal himself and end HealStep before the med-kits
                // are thrown away.
                novice.MayHeal = false;
                ann.Until(static () => Ruler is { CurrentStep: "HealStep" });
                for (var i = 0; i < 3; i++)
                {
                    using (ann.Runtime.Enter())
                        Own.GetComponent<GameInventoryController>()!.RemoveSkillInSlot(InventorySlotType.FirstMedKit);

                    // A new med-kit in any slot will do. Three rounds show that the supply does
                    // not end after the first replacement.
                    ann.Until(static () => Own.GetComponent<GameInventoryController>()!.GetAnySkillProfile(SkillCategory.MedKit) != null);
                }

                novice.MayHeal = true;
                break;
            case "throws his enemy over the hedge":
                ann.Until(static () => Ruler is { CurrentStep: "BossFightStep" });
                // An x of -15 lies outside the range of -13 to 13 that is checked below, so the
                // enemy must have been brought back within two seconds.
                using (ann.Runtime.Enter())
                    GameCore.MatchReferee!.PlayersCollection.BotsInGame[0].GetComponent<MovementController>()!.SyncWarp(new Vector3(-15, 0, 21));

                ann.Wait(2);
                using (ann.Runtime.Enter())
                    Assert.InRange(GameCore.MatchReferee!.PlayersCollection.BotsInGame[0].Transform.Position.X, -13, 13);

                break;
            case "clicks on what is shown":
                // The novice may not heal by himself, so only the tap on the shown button can end
                // HealStep.
                novice.MayHeal = false;
                ann.Until(static () => Ruler is { CurrentStep: "HealStep" });
                ann.Wait(1);
                using (ann.Runtime.Enter())
                    Click(Runtime.Current.Scenes.FindFirst<GameplayView>()!.HealButton.Transform);

                ann.Until(static () => Ruler is { CurrentStep: not "HealStep" });
                novice.MayHeal = true;
                break;
        }

        // Some habits leave the novice standing still. He must act by himself again, or Play would
        // wait for a finish that he does nothing for.
        novice.Whim = null;
        Play(ann);
    }

    /// <summary>
    /// Follows gold, trophies, chest and animal through both lessons, across a restart and over to
    /// the server account.
    /// </summary>
    [Fact]
    public void Two_more_matches_bring_a_newcomer_to_a_server()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true, isNew: true);
        Choose(ann);
        EndFirstMatch(ann);
        ann.Restart();

        WinLesson(ann, MetagameTutorialStepType.MatchBot2);
        Assert.Equal((TutorialConstants.InitialGold + TutorialConstants.GoldReward, TutorialConstants.TrophiesReward), (ann.Account.Wallet.Gold, (int)ann.Account.Player.Data.Trophies));
        Assert.Equal(TutorialConstants.ChestReward, ann.Account.Chests.Data.MatchChests[0].Type);
        // The copy keeps the values from before the restart, to be compared with what the program
        // loads afterwards.
        var here = ann.Account.Player.Data.Clone();
        ann.Restart();
        Assert.Equal((here.Gold, here.Trophies, here.Tutorial), (ann.Account.Player.Data.Gold, ann.Account.Player.Data.Trophies, ann.Account.Player.Data.Tutorial));

        WinLesson(ann, MetagameTutorialStepType.Complete);
        Assert.True(ann.Runtime.Get<Player>().HasServerAccount);
        // The rewards of both lessons must have moved to the server account, and so must the cat
        // from Choose.
        Assert.Equal(2 * TutorialConstants.TrophiesReward, (int)ann.Account.Player.Data.Trophies);
        Assert.Equal("cat", ann.Account.Inventory.Data.SelectedCharId);

        // Home leads the player to the first reward of the trophy road, and does not tag the known game mode as new.
        ann.Wait(3);
        Assert.IsType<MainMenuController>(ann.Top);
        using var _ = ann.Runtime.Enter();
        Assert.True(Runtime.Current.Get<Overlayer>().IsLeading);
        Assert.Empty(Runtime.Current.Scenes.FindAll<GameModeButton>().Single().TagKey);
    }

    /// <summary>The player taps highlighted elements, wins the matches, and goes on when nothing else is left to do.</summary>
    [Fact]
    public void Whoever_does_what_he_is_shown_gets_from_match_to_match()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true, isNew: true);
        Choose(ann);
        EndFirstMatch(ann);
        ann.Restart();
        ann.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        var finger = new Finger(ann.Runtime);

        // The server answers in real time, so the limit is in real seconds, not in taps.
        var patience = Stopwatch.StartNew();
        // The loop ends when the account is on a server, when no Player is found or after 90
        // seconds. The assertions after it tell success from lost patience.
        while (patience.Elapsed < TimeSpan.FromSeconds(90) && ann.Runtime.Find<Player>() is { HasServerAccount: false })
        {
            ann.Wait(0.8);
            // Waits for a moment at which a choice makes sense: a view other than matchmaking is
            // open, and a match, if there is one, is at least running.
            ann.Until(() => ann.Top is not (null or MatchmakingViewController) && (!GameCore.Enabled || GameCore.MatchReferee is { State: >= MatchState.Running }));
            using var _ = ann.Runtime.Enter();
            // A Likeness refers through Source to the element that it highlights, and the finger
            // taps that element.
            var shown = Runtime.Current.Scenes.FindAll<Likeness>().Select(static likeness => likeness.Source).FirstOrDefault(static source => source.Exists());
            // The order matters. A running match is won by a cheat and a finished one is left,
            // even if something is highlighted. Only then come highlights, the summary and plain
            // buttons. In the main menu without a highlight nothing is tapped, and the loop waits
            // for another round.
            if (GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running } referee)
                referee.Cheats.KillAllBots();
            else if (GameCore.Enabled)
                Runtime.Current.Find<MatchExit>()?.Leave();
            else if (shown.Exists())
                finger.Tap(shown);
            else if (ann.Top is SummaryScreenViewController)
                ann.Press("ExitGamePlay");
            else if (ann.Top is not MainMenuController)
                Runtime.Current.Scenes.FindAll<Button>().Where(static button => button.Name is "screen" or "keep" or "buy").ToList().ForEach(static button => button.Click());
        }

        ann.WaitForHome();
        Assert.True(ann.Runtime.Get<Player>().HasServerAccount);

        // Upgrades from the tutorial are still there on the first real server.
        Assert.Contains("1.4", UpgradeRules.Get(ann.Account, ann.Account.Inventory.Data.SelectedCharId).Upgrades.LevelsReached);
    }

    /// <summary>
    /// The setting is written to the preferences before the animal is chosen, so it is in place
    /// when the first match loads.
    /// </summary>
    [Fact]
    public void Whoever_knows_the_game_may_leave_his_first_match_out()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true, isNew: true);
        using (ann.Runtime.Enter())
            Runtime.Current.Get<PreferenceStore>().SetString("RemoteConfig.CacheData", """{"SkipTutorialConfig":{"Enabled":true}}""");

        Choose(ann);
        ann.Until(static () => Ruler.Exists());
        using (ann.Runtime.Enter())
            Runtime.Current.Scenes.FindAll<Button>().Single(static button => button.Name == "skip").Click();

        ann.Until(() => ann.Top is GenericPopupViewController);
        ann.Wait(0.5);
        // The popup's button is found by its localized text, because other primary buttons may
        // exist in the scenes at the same time.
        using (ann.Runtime.Enter())
            Runtime.Current.Scenes.FindAll<PrimaryButton>().Single(static button => button.Text == Localize("skip_tutorial")).Click();

        ann.Until(() => ann.Runtime.Get<Player>().AccessToken == Player.NotLinked);
    }

    /// <summary>
    /// Ann arrives with a link to Bob's team and with preferences that tell of thirty matches, and
    /// must get an account, her old name and her place in the team without playing the tutorial.
    /// </summary>
    [Fact]
    public void Whoever_has_learnt_the_game_on_another_server_is_at_home_on_this_one_and_in_the_team_of_his_friend()
    {
        using var bob = new PlayerProgram(Accounts, hostsMatches: true);
        // Each piece of account data that is changed needs its own Touch afterwards.
        Change(bob, static account =>
        {
            (account.Player.Data.League, account.Player.Data.Trophies) = (3, 400);
            account.Player.Touch();
            account.UnlockedFeatures.Data.Features["2_trio"] = true;
            account.UnlockedFeatures.Touch();
        });
        bob.Wait(static () => new TeamOpening("").Open());
        // A new TeamOpening finds the code as well, so the open team does not live in the object
        // that opened it. Ann's link needs this team, so she starts only afterwards.
        bob.Until(static () => new TeamOpening("").Code.Length > 0);
        using var ann = new PlayerProgram(Accounts, hostsMatches: true, isNew: true);
        ann.Runtime.Get<DeepLinkingUtils>().Activate($"thicket://den/?m={bob.Runtime.Get<MetagameTeamCache>().ActualTeam.Id}");
        ann.Runtime.Get<PreferenceStore>().SetInt("den_preferences:NumberOfMatchesPlayed", 30);
        ann.Runtime.Get<PreferenceStore>().SetString("den_preferences:Name", "Ann");
        Choose(ann);
        ann.Until(() => ann.Top is GenericPopupViewController);
        ann.Press("PressRight");
        ann.Until(() => ann.Runtime.Get<Player>().HasServerAccount);
        // Ann is passed along so that her program goes on while Bob's waits for her.
        bob.Until(() => bob.Runtime.Get<MetagameTeamCache>().ActualTeam.Size == 2, ann);
        using var _ = ann.Runtime.Enter();
        Assert.Equal("Ann", ann.Account.Player.Data.Name);
        Assert.True(new HomeGrowth().HasEverything);
    }

    /// <summary>
    /// Restarts while the scene of the first match is still loaded, and expects no loading view to
    /// be left after a second.
    /// </summary>
    [Fact]
    public void A_game_that_starts_anew_under_the_curtain_of_a_match_shows_home()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true, isNew: true);
        Choose(ann);
        EndFirstMatch(ann);
        ann.Restart();
        ann.Wait(1);
        Assert.Null(ann.Runtime.Get<SceneWireframe>().CurrentLoadingViewController);
    }

    /// <summary>
    /// Plays one lesson from home to home. The parameter is the step that the account must have
    /// reached by the finish, before the match is left.
    /// </summary>
    private static void WinLesson(PlayerProgram program, MetagameTutorialStepType next)
    {
        program.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        program.Play();
        program.Until(static () => GameCore.MatchReferee is { State: MatchState.Running, MatchType: MatchType.TutorialMatch });
        program.Wait(5);
        using (program.Runtime.Enter())
            GameCore.MatchReferee!.Cheats.KillAllBots();

        program.Until(static () => GameCore.MatchReferee is { State: MatchState.Finish });
        program.Wait(1);
        Assert.Equal(next, TutorialRules.GetStep(program.Account));
        program.LeaveMatch();
        program.Press("ExitGamePlay");
        // The last lesson moves the player to a server, so the wait for home begins only when that
        // account exists.
        if (next == MetagameTutorialStepType.Complete)
            program.Until(() => program.Runtime.Get<Player>().HasServerAccount);

        program.WaitForHome();
    }

    /// <summary>
    /// Presses and releases the mouse at the centre of an element, which must have a RectTransform.
    /// In a rectangle from (0, 0) to (200, 80) this is (100, 40), which is then converted to world
    /// and screen. The input belongs to Runtime.Current, so the caller must have entered the right
    /// program.
    /// </summary>
    private static void Click(Transform element)
    {
        var input = Runtime.Current.Get<InputState>();
        input.SetMousePosition(CanvasPoints.ToScreen(element, element.TransformPoint(new Vector3(((RectTransform)element).Rect.Center, 0))));
        input.SetButton(MouseButton.Left, true);
        input.SetButton(MouseButton.Left, false);
    }

    /// <summary>Ends the first match after the chosen animal is stored in the account.</summary>
    private static void EndFirstMatch(PlayerProgram program)
    {
        // Nothing in flight could also mean that the choice has not been sent yet, so the ruler of
        // the match must exist, too.
        program.Until(static () => Ruler.Exists() && Runtime.Current.Get<InFlight>().Things.Count == 0);
        program.Wait(static () => Runtime.Current.Get<MetagamePlayerClient>().CompleteTutorialStep());
    }

    /// <summary>
    /// Selects the cat and confirms. The wait between the two scopes lets the program react to the
    /// selection, and Single demands that no other primary button is there.
    /// </summary>
    private static void Choose(PlayerProgram program)
    {
        program.Until(() => program.Top is OnboardingSelectCharacterViewController { Starters.Count: > 0 });
        using (program.Runtime.Enter())
            ((OnboardingSelectCharacterViewController)program.Top!).Starters.Single(static starter => starter.Animal.Key == "cat").IsSelected = true;

        program.Wait(0.5);
        using (program.Runtime.Enter())
            Runtime.Current.Scenes.FindAll<PrimaryButton>().Single().Click();
    }

    /// <summary>The area of an element on the screen, in pixels.</summary>
    private static Rect FindArea(RectTransform element)
    {
        // The conversion may swap the order of the corners, so the smaller and larger coordinates
        // are sorted out again: (300, 500) and (400, 420) become an area from (300, 420) to (400,
        // 500).
        Vector2[] corners = [.. new[] { element.Rect.Min, element.Rect.Max }.Select(corner => CanvasPoints.ToScreen(element, element.TransformPoint(new Vector3(corner, 0))))];
        return Rect.FromMinMax(Vector2.Min(corners[0], corners[1]), Vector2.Max(corners[0], corners[1]));
    }

    /// <summary>
    /// The kind of input is set before the first choice, and the novice is added only at
    /// WeaponsStep. The caller owns the program and disposes of it.
    /// </summary>
    private PlayerProgram Begin(out Novice novice, bool isTouched = false)
    {
        var program = new PlayerProgram(Accounts, hostsMatches: true, isNew: true);
        program.Runtime.Get<InputState>().IsTouchUsed = isTouched;
        Choose(program);
        program.Until(static () => GameCore.Enabled && Ruler.Exists() && Ruler.CurrentStep == "WeaponsStep");
        using var _ = program.Runtime.Enter();
        novice = new SceneObject(nameof(Novice)).AddComponent<Novice>();
        return program;
    }

    /// <summary>Waits for the end of the match, and returns its length in seconds.</summary>
    private static double Play(PlayerProgram program)
    {
        // Time before the call is not counted, such as the two minutes of a player who does
        // nothing.
        var start = program.Runtime.Time.Now;
        program.Until(static () => GameCore.MatchReferee is { State: MatchState.Finish });
        return program.Runtime.Time.Now - start;
    }
}
