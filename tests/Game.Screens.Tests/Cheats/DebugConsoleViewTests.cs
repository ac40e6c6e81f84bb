/*
 * Tests the debug console through simulated keys, text and touches, and reads the results from the
 * screen, the option objects and the log. Every test starts with the console open and then usually
 * types a search that narrows the entries to the one it needs. Type and Press wait after each
 * input, so the view has reacted before anything is asserted.
 */
using Engine.Input;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Cheats;
using Game.Platform.Cheats;
using Game.Platform.Publisher;
using Game.Screens.Cheats;

namespace Game.Screens.Tests.Cheats;

public sealed class DebugConsoleViewTests : ScreenTest
{
    private readonly DebugConsoleAccess _access;

    /// <summary>
    /// xUnit creates a new instance for each test, so this opens the console before each one; a
    /// test that needs it closed must close it first.
    /// </summary>
    public DebugConsoleViewTests()
    {
        _access = Runtime.Get<DebugConsoleAccess>();
        Press(Key.F1);
        Assert.True(_access.IsOpen);
    }

    [Fact]
    public void What_is_typed_is_found_on_all_pages_and_enter_presses_it()
    {
        var tester = new Tester();
        // The tester's entries are there only while this registration lives; disposing it ends
        // that with the test.
        using var answers = Runtime.Get<DebugConsole>().Listen(tester);
        Type("get dizzy");
        See("Cheats · Debug", "Get Dizzy");
        Press(Key.Enter);
        Assert.Equal(1, tester.Presses);
        See("He is dizzy already.");

        // Escape goes back one step at a time.
        Press(Key.Escape);
        Assert.True(_access.IsOpen);
        Assert.False(Shows("Get Dizzy"));
        Press(Key.Escape);
        Assert.False(_access.IsOpen);
    }

    [Fact]
    public void Testers_choose_what_they_read_of_the_log()
    {
        Log.Info("a");
        Log.Warning("b");
        Wait(0.1);
        See("b");
        // Setting the option is only half of it: the entry found by the search below applies it,
        // and only then is an info line logged and expected on screen.
        Runtime.Get<QaOptions>().FilterLogs = LogType.Info;
        Type("log filter apply");
        Press(Key.Enter);
        Log.Info("c");
        Wait(0.1);
        See("c");
    }

    [Fact]
    public void The_keyboard_changes_values_and_the_game_hears_nothing_of_it()
    {
        var (options, input) = (Runtime.Get<DebugOptionsCheats>(), Runtime.Get<InputState>());
        Type("lerp");
        // Press would release the key again, but here it must still be down when the game's view
        // of it is checked. The hold also counts as one step, so Lerp goes from 0 to 1 here and to
        // 2 with the next press. Up then moves to the neighbouring entry, where Right switches
        // UseCustomLerp on.
        input.SetKey(Key.Right, isDown: true);
        Wait(0.1);
        Assert.False(input.IsHeld(Key.Right));
        input.SetKey(Key.Right, isDown: false);
        Press(Key.Right);
        Press(Key.Up);
        Press(Key.Right);
        Assert.Equal((2, true), (options.Lerp, options.UseCustomLerp));
        See("2");
    }

    [Fact]
    public void One_of_many_is_chosen_from_a_list_that_can_be_searched()
    {
        var options = Runtime.Get<DebugOptionsQA>();
        using var answers = Runtime.Get<DebugConsole>().Listen(new Tester());
        Type("bot character");
        Tap("None");
        Write("search", "octo");
        Assert.Equal(["Octopus"], Rows("picks"));
        Tap("Octopus");
        Assert.Equal(CharacterEnum.Octopus, options.BotCharacter);
        Assert.False(Shows("picks"));

        // The keyboard works as well, and the search text stays.
        Runtime.Get<InputState>().SetMousePosition(new(2000, 500));
        // The entry is still selected, so Enter opens its list again. The text typed next searches
        // that list, and the second Enter takes the match.
        Press(Key.Enter);
        Type("lion");
        Press(Key.Enter);
        Assert.Equal(CharacterEnum.Lion, options.BotCharacter);
        See("Bot Character", "Lion");
    }

    [Fact]
    public void A_finger_pulls_it_out_of_the_corner_and_sets_a_number_there()
    {
        Tap("close");
        Assert.False(_access.IsOpen);
        var input = Runtime.Get<InputState>();
        // The finger goes through (20, 1105), (150, 975) and (300, 825), equally far on both axes,
        // and lifts where it stopped. The wait after each step lets the phases arrive one by one.
        foreach (var (phase, way) in (ReadOnlySpan<(TouchPhase, float)>)[(TouchPhase.Began, 20), (TouchPhase.Moved, 150), (TouchPhase.Moved, 300), (TouchPhase.Ended, 300)])
        {
            input.SetTouch(1, phase, new(way, 1125 - way));
            Wait(0.05);
        }

        Assert.True(_access.IsOpen);
        Write("search", "lerp");
        // Single throws unless exactly one field shows 0, so the search has to narrow the entries
        // before this.
        var field = Runtime.Scenes.FindAll<InputField>().Single(static field => field.Text == "0");
        // With everything selected, the typed digits replace the 0 instead of joining it.
        field.ActivateInputField(selectsAll: true);
        Type("75");
        Press(Key.Enter);
        // The typed 75 ends as 60, both in the option and in the field, so the text must be
        // corrected along with the value.
        Assert.Equal((60, "60"), (Runtime.Get<DebugOptionsCheats>().Lerp, field.Text));
    }

    [Fact]
    public void Whoever_confirms_the_same_account_is_logged_out_and_whoever_only_looks_is_not()
    {
        var logouts = 0;
        Runtime.Get<CorvixClient>().OnLogout += () => logouts++;
        Type("change account");
        var field = Runtime.Scenes.FindAll<InputField>().Single(static field => field.Name != "search" && field.GetComponentInParent<DebugEntryView>().Exists());
        // The counter runs on across both rounds, so Escape has to come first: 0 after it and 1
        // after Enter show that only Enter logged out. The field's text is left as it was, which
        // makes it the same account.
        foreach (var (key, expected) in (ReadOnlySpan<(Key, int)>)[(Key.Escape, 0), (Key.Enter, 1)])
        {
            field.ActivateInputField();
            Press(key);
            Assert.Equal(expected, logouts);
        }
    }

    private void Type(string text)
    {
        Runtime.Get<InputState>().TypeText(text);
        Wait(0.3);
    }

    /// <summary>
    /// Down and up are separated by a wait, so that the console sees the key held before it is
    /// released.
    /// </summary>
    private void Press(Key key)
    {
        Runtime.Get<InputState>().SetKey(key, isDown: true);
        Wait(0.1);
        Runtime.Get<InputState>().SetKey(key, isDown: false);
        Wait(0.1);
    }

    private sealed class Tester
    {
        public int Presses { get; private set; }

        /// <summary>
        /// Nothing calls this directly; the console finds it through the attribute once the object
        /// is passed to Listen, and lists it as "Get Dizzy".
        /// </summary>
        [Answers]
        private void GetDizzy()
        {
            Presses++;
            Log.Warning("He is dizzy already.");
        }

        /// <summary>
        /// It shares the counter with GetDizzy, so a count of 1 after the search also shows that
        /// Enter pressed a single entry.
        /// </summary>
        [Answers] private void SpawnBot() => Presses++;
    }
}
