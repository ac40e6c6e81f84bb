/*
 * Drives an activated InputField with simulated typing and key presses, then checks its text, its
 * events and the clipboard. The constructor takes the runtime's InputState, registers the test
 * object itself as the clipboard and records the reported values in a list. xUnit builds a new
 * instance for each test case, so field, list and clipboard start fresh. TypeText and SetKey take
 * effect without a frame, while Press also runs frames around the keys.
 */
using System.Numerics;
using Engine.Input;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class InputFieldTests : RuntimeTest, IClipboard
{
    private readonly InputState _input;
    private readonly InputField _field;
    private readonly List<string> _changes = [];

    public InputFieldTests()
    {
        _input = Runtime.Get<InputState>();
        Runtime.Set<IClipboard>(this);
        _field = RectTransform.Create("Field").AddComponent<InputField>();
        _field.OnValueChanged.Add(_changes.Add);
        _field.ActivateInputField();
    }

    /// <summary>
    /// Ctrl+X in the field writes here and Ctrl+V reads from here, so a test can both preset and
    /// inspect the clipboard.
    /// </summary>
    public string Text { get; set; } = "";

    [Fact]
    public void TypingEditingAndTheClipboardWorkTogether()
    {
        _input.TypeText("猫狗");
        Press(Key.Left);
        _input.TypeText("x");
        Press(Key.Backspace);
        // Left has put the caret behind 猫, so Shift+End selects just 狗 for the cut.
        Press(Key.Shift, Key.End);
        Press(Key.Control, Key.X);
        Assert.Equal(("猫", "狗"), (_field.Text, Text));

        Press(Key.Control, Key.V);
        Press(Key.Control, Key.V);
        Assert.Equal("猫狗狗", _field.Text);
        // There is one entry per edit, not per letter: 猫狗 came in one call and is reported once.
        // Moving the caret and selecting report nothing.
        Assert.Equal(["猫狗", "猫x狗", "猫狗", "猫", "猫狗", "猫狗狗"], _changes);
    }

    /// <summary>The clipboard has no text after a picture was copied.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("?!")]
    [InlineData("𠮷")]
    public void SelectedTextIsOnlyReplacedByTextThatTheFieldAccepts(string text)
    {
        (_field.CharacterLimit, _field.Accepts) = (1, CharacterSet.LettersAndDigits);
        // This fills the limit of 1. The text "?!" then fails on the character set, and 𠮷 on the
        // limit, as it takes two UTF-16 units.
        _input.TypeText("猫");
        Press(Key.Shift, Key.Home);
        _input.TypeText(text);
        Text = text;
        Press(Key.Control, Key.V);
        Assert.Equal("猫", _field.Text);

        // 狗 fits only if 猫 is still selected, so this also proves that the refused input kept the
        // selection.
        _input.TypeText("狗");
        Assert.Equal("狗", _field.Text);
    }

    [Fact]
    public void PastedTextThatIsTooLongDoesNotPushOutTheEnd()
    {
        _field.CharacterLimit = 4;
        _input.TypeText("猫狗");
        Press(Key.Home);
        // Two of the four places are taken, so only "ab" goes in and the existing end stays.
        Text = "abc";
        Press(Key.Control, Key.V);
        Assert.Equal("ab猫狗", _field.Text);
    }

    /// <summary>With Chinese, for example, backspace changes the syllables, and enter accepts them.</summary>
    [Fact]
    public void KeysBelongToTheInputMethodUntilItHasCompletedItsText()
    {
        var sent = new List<string>();
        var field = RectTransform.Create("Field", RectTransform.Create("Canvas").AddComponent<Canvas>().Transform).AddComponent<Image>().AddComponent<InputField>();
        field.OnSubmitted.Add(sent.Add);
        field.ActivateInputField();
        Frames(1);

        _input.TypeText("猫");
        // While a composition is open, Backspace must not remove 猫 and Enter must not submit.
        _input.SetComposition("ni hao");
        Press(Key.Backspace);
        Press(Key.Enter);
        Frames(1);
        Assert.Equal("猫", field.Text);
        Assert.Empty(sent);

        // Completed text ends the composition, so the next Enter reaches the field.
        _input.TypeText("你好");
        Press(Key.Enter);
        Frames(1);
        Assert.Equal(["猫你好"], sent);
    }

    [Fact]
    public void EveryKeyOfALongFrameCountsInItsOrder()
    {
        // No frame runs between these keys. Two Backspaces leave "ab", Left puts the caret behind
        // "a", and x lands there.
        _input.TypeText("abcd");
        foreach (var key in new[] { Key.Backspace, Key.Backspace, Key.Left })
        {
            _input.SetKey(key, true);
            _input.SetKey(key, false);
        }

        _input.TypeText("x");
        Assert.Equal("axb", _field.Text);
    }

    [Theory]
    [InlineData("😀", 4)]
    [InlineData("👍🏽", 7)]
    [InlineData("❤️", 5)]
    [InlineData("x\u0301\u0323", 7)]
    public void NeitherTheLimitNorAKeySplitsALetter(string letter, int limit)
    {
        // The limit counts UTF-16 units. With 7, "ab" and the four units of 👍🏽 take 6, and the
        // second one is dropped whole instead of filling the last place with a part.
        _field.CharacterLimit = limit;
        _input.TypeText($"ab{letter}{letter}");
        Assert.Equal($"ab{letter}", _field.Text);
        Press(Key.Left);
        _input.TypeText("c");
        // The caret has jumped over the whole letter, so c lands before it if a unit is left: 7 >
        // 4 + 2 has room, 4 > 2 + 2 has none.
        Assert.Equal(limit > letter.Length + 2 ? $"abc{letter}" : $"ab{letter}", _field.Text);
        Press(Key.Right);
        Press(Key.Backspace);
        Assert.DoesNotContain(letter[0], _field.Text);
        Assert.StartsWith("ab", _field.Text);
    }

    [Fact]
    public void WhatAFieldDoesNotTakeIsDroppedHoweverItComes()
    {
        (_field.CharacterLimit, _field.Accepts) = (8, CharacterSet.LettersAndDigits);
        // Three letters remain, and the paste adds 熊, a space, é, 7 and a space, which makes 8.
        // Nothing behind "<" fits any more.
        _input.TypeText("A-n_n!");
        Text = "熊 é7 <b>more";
        Press(Key.Control, Key.V);
        Assert.Equal("Ann熊 é7 ", _field.Text);

        Press(Key.Control, Key.V);
        Press(Key.Backspace);
        Assert.Equal("Ann熊 é7", _field.Text);
    }

    [Fact]
    public void CodesAreWrittenInCapitalsWhereverTheCaretIs()
    {
        (_field.CharacterLimit, _field.Capitalizes) = (6, true);
        // The caret must stay behind each inserted letter: OT5, OTT5, OTTE5, OTTER5.
        _input.TypeText("ot5");
        Press(Key.Left);
        _input.TypeText("t");
        _input.TypeText("e");
        Text = "r";
        Press(Key.Control, Key.V);
        Assert.Equal("OTTER5", _field.Text);
    }

    [Fact]
    public void RareLettersAreTakenMovedOverAndRemovedWhole()
    {
        (_field.CharacterLimit, _field.Accepts) = (6, CharacterSet.LettersAndDigits);
        _input.TypeText("𠮷😀野\ud842家");
        Assert.Equal("𠮷野家", _field.Text);
        Press(Key.Home);
        Press(Key.Right);
        // The a takes the fifth unit, and 𠮷 needs two, so it is left out.
        _input.TypeText("a𠮷");
        Assert.Equal("𠮷a野家", _field.Text);

        Press(Key.Backspace);
        Press(Key.Shift, Key.Left);
        Press(Key.Control, Key.X);
        Assert.Equal(("野家", "𠮷"), (_field.Text, Text));
        Press(Key.Control, Key.V);
        Press(Key.Home);
        Press(Key.Delete);
        Assert.Equal("野家", _field.Text);
    }

    [Fact]
    public void WithoutTheKeyboardNothingIsTyped()
    {
        var ended = "";
        _field.OnEndEdit.Add(text => ended = text);
        _input.TypeText("a");
        Runtime.Get<EventSystem>().Select(null);
        _input.TypeText("b");
        Assert.Equal(("a", "a"), (_field.Text, ended));
    }

    /// <summary>
    /// Presses the keys in the given order, so a modifier must come first, and releases them after
    /// a frame. The second frame lets the release be seen before the next press.
    /// </summary>
    private void Press(params Key[] keys)
    {
        foreach (var key in keys)
            _input.SetKey(key, true);

        Frames(1);
        foreach (var key in keys)
            _input.SetKey(key, false);

        Frames(1);
    }
}
