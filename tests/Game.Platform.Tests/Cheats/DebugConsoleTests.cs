/*
 * Tests how DebugConsole turns the members of an options object into entries, and how buttons and
 * keys reach the objects that listen. The constructor adds one SampleOptions, whose attributes
 * decide on category, label, bounds and use. Healer is the listener: it counts what reaches it for
 * as long as the result of Listen is not disposed.
 */
using System.ComponentModel;
using Engine.Input;
using Game.Platform.Cheats;
using Game.Testing;

namespace Game.Platform.Tests.Cheats;

public sealed class DebugConsoleTests : RuntimeTest
{
    private readonly DebugConsole _console;
    private readonly SampleOptions _options = new();

    public DebugConsoleTests()
    {
        _console = Runtime.Get<DebugConsole>();
        _console.Add(_options);
    }

    [Fact]
    public void Members_become_entries_of_their_kind_each_value_before_its_button()
    {
        // Secret, Picked and Dispose are missing from the list below, and Version, which has no
        // setter, only informs. Amount comes before the button that uses it.
        var entries = _console.Entries.Select(static entry => $"{entry.GetType().Name} {entry.Category}/{entry.Label}");
        Assert.Equal(
            [
                "SwitchEntry Default/Use Custom Lerp", "ChoiceEntry Default/Day", "InformationEntry Default/Version", "NumberEntry Default/Unused", "ActionEntry Assets/Clean cache",
                "NumberEntry Health/Amount", "ActionEntry Health/Heal Me", "ActionEntry Health/Kill All Bots",
            ],
            entries);
    }

    /// <summary>
    /// 75 and -3 are moved to the bounds 60 and 0, and 12.5 loses its fraction. What is no number,
    /// or far too large a one, leaves the 30 that was there.
    /// </summary>
    [Theory]
    [InlineData("75", 60)]
    [InlineData("-3", 0)]
    [InlineData("12.5", 12)]
    [InlineData("nothing", 30)]
    [InlineData("1e99", 30)]
    public void Numbers_stay_within_their_bounds_whatever_is_written(string text, int expected)
    {
        using var answers = _console.Listen(new Healer());
        var amount = Find<NumberEntry>("Amount");
        amount.Text = text;
        amount.Write(text);
        Assert.Equal((expected, $"{expected}"), (_options.Amount, amount.Text));
    }

    [Fact]
    public void Steps_end_at_round_numbers_and_at_the_bounds()
    {
        using var answers = _console.Listen(new Healer());
        var amount = Find<NumberEntry>("Amount");
        _options.Amount = 17;
        // A step goes to the next multiple of 5, so 17 becomes 15 and not 12. Twenty steps up from
        // there would give 115, but the bound holds it at 60.
        amount.Decrease();
        Assert.Equal(15, _options.Amount);
        for (var i = 0; i < 20; i++)
            amount.Increase();

        Assert.Equal(60, _options.Amount);
    }

    [Fact]
    public void A_button_is_grey_with_all_that_it_needs_unless_somebody_answers_it()
    {
        var (button, amount, healer) = (Find<ActionEntry>("HealMe"), Find<NumberEntry>("Amount"), new Healer());
        // Nobody listens yet, so the button is grey and so is the amount that it uses. Unused
        // names no button and stays grey even with a listener.
        Assert.Equal((false, false, false), (button.IsHeard, amount.IsHeard, Find<NumberEntry>("Unused").IsHeard));
        using (_console.Listen(healer))
        {
            Assert.Equal((true, true, false), (button.IsHeard, amount.IsHeard, Find<NumberEntry>("Unused").IsHeard));
            button.Press();
        }

        // The listener is gone, so this press does nothing and the list below still has one entry.
        button.Press();
        Assert.Equal([30], healer.Healed);
    }

    [Fact]
    public void Another_class_with_the_same_button_does_not_reach_who_wants_the_values_of_this_one()
    {
        var (healer, other) = (new Healer(), new OtherOptions());
        _console.Add(other);
        using var answers = _console.Listen(healer);
        var buttons = _console.Entries.OfType<ActionEntry>().Where(static entry => entry.Name is "HealMe" or "KillAllBots").ToArray();
        // The order is the two buttons of SampleOptions, then the two of OtherOptions. HealMe
        // wants a SampleOptions, so the other class's button stays unheard; KillAllBots wants
        // nothing and answers both.
        Assert.Equal([true, true, false, true], buttons.Select(static button => button.IsHeard));
        foreach (var button in buttons)
            button.Press();

        Assert.Equal((1, 2), (healer.Healed.Count, healer.Kills));
    }

    [Fact]
    public void Taking_away_what_is_not_listed_changes_nothing()
    {
        var before = _console.Entries.ToArray();
        _console.Remove(new OtherOptions());
        // Adding the same object twice must not double its entries, and removing it twice must not
        // throw.
        _console.Add(_options);
        Assert.Equal(before, _console.Entries);
        _console.Remove(_options);
        _console.Remove(_options);
        Assert.Empty(_console.Entries);
    }

    [Fact]
    public void The_game_does_not_hear_of_keys_that_mean_something_here()
    {
        var (input, healer) = (Runtime.Get<InputState>(), new Healer());
        using var answers = _console.Listen(healer);
        // K alone kills, and Shift, V and Up together upgrade. The game then no longer sees K, V
        // and Up as held, but it does see Shift, and W, which belongs to no shortcut.
        Press(Key.K, Key.Shift, Key.V, Key.Up, Key.W);
        Assert.Equal((1, 1), (healer.Kills, healer.Upgrades));
        Assert.Equal([Key.Shift, Key.W], new[] { Key.K, Key.Shift, Key.V, Key.Up, Key.W }.Where(input.IsHeld));

        // A key that the player has released works in the game again.
        input.SetKey(Key.Shift, isDown: false);
        input.SetKey(Key.V, isDown: false);
        // A frame without new keys lets the releases take effect before V is pressed again, this
        // time without Shift.
        Press();
        Press(Key.V);
        Assert.True(input.WasPressed(Key.V));
    }

    /// <summary>
    /// Keys go down one after another and stay down, so later ones join those before them. The
    /// console hears them after each frame; a call without keys only runs a frame.
    /// </summary>
    private void Press(params ReadOnlySpan<Key> keys)
    {
        var input = Runtime.Get<InputState>();
        foreach (var key in keys)
        {
            input.SetKey(key, isDown: true);
            Frames(1);
            _console.HearKeys(input);
        }

        if (keys.IsEmpty)
            Frames(1);
    }

    /// <summary>
    /// Single throws if no entry, or more than one, has this kind and name, so a test cannot go on
    /// with the wrong one.
    /// </summary>
    private T Find<T>(string name) where T : DebugEntry => _console.Entries.OfType<T>().Single(entry => entry.Name == name);

    [Buttons("Health", "HealMe", "KillAllBots")]
    private sealed class SampleOptions : IDisposable
    {
        public bool UseCustomLerp { get; set; }
        public DayOfWeek Day { get; set; }
        public int Version => 3;
        [Category("Health"), NumberRange(0, 60), Increment(5), UsedBy("HealMe")] public int Amount { get; set; } = 30;
        /// <summary>
        /// The attribute has no button name, so no listener can make this entry heard.
        /// </summary>
        [UsedBy] public byte Unused { get; set; }
        [Browsable(false)] public string Secret => "";
        public List<int> Picked { get; } = [];
        [Category("Assets"), DisplayName("Clean cache")] public void CleanCache() => UseCustomLerp = true;

        public void Dispose()
        {
        }
    }

    [Buttons("Elsewhere", "HealMe", "KillAllBots")]
    private sealed class OtherOptions;

    private sealed class Healer
    {
        public List<int> Healed { get; } = [];
        public int Kills { get; private set; }
        public int Upgrades { get; private set; }

        /// <summary>
        /// The parameter gets the options object that the button belongs to, and its type decides
        /// which buttons this method answers.
        /// </summary>
        [Answers] private void HealMe(SampleOptions options) => Healed.Add(options.Amount);
        [Answers, Shortcut(Key.K)] private void KillAllBots() => Kills++;
        /// <summary>
        /// Without Answers there is no button for this one; only the keys reach it.
        /// </summary>
        [Shortcut(Key.Shift, Key.V, Key.Up)] private void Upgrade() => Upgrades++;
    }
}
