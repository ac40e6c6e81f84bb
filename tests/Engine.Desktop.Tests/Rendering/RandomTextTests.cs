/*
 * Feeds fixed and random text to the shaping, layout and input field code of a runtime with the
 * desktop canvas installed. The random tests assert nothing about the outcome: they fail when a
 * call throws. Write builds their text from Pieces, and one seeded generator picks text, sizes and
 * keys.
 */
using System.Numerics;
using Engine.Input;
using Engine.Ui;

namespace Engine.Desktop.Tests.Rendering;

/// <summary>Players write any text they like, and the screens of all others have to show it.</summary>
public sealed class RandomTextTests : IDisposable
{
    private const int Texts = 3000;
    private const int Fields = 60;
    private const int Steps = 40;

    /// <summary>
    /// Pieces are joined without regard to sense, so a mark may come first, a tag may stay open,
    /// and half of a surrogate pair may stand alone or meet its other half.
    /// </summary>
    private static readonly string[] Pieces =
    [
        "a", "W", "-", " ", " ", "\n", "熊", "，", "ي", "אב", "12", "न", "ि", "ก", "ำ", "็", "한", "😀", "👍🏽", "🇨🇳", "👨‍👩‍👧", "❤️", "x\u0301", "\u0301", "\u200d", "\ufe0f", "\ud83d", "\udc4d", "\u202e",
        "<b>", "</b>", "<size=50%>", "</size>", "<",
    ];

    private readonly Runtime _runtime = new(new RuntimeOptions { Headless = false });
    private readonly Runtime.Scope _scope;
    /// <summary>
    /// The fixed seed repeats the same texts in each run, so a failure can be reproduced. Adding or
    /// reordering calls to it changes all that follow.
    /// </summary>
    private readonly Random _random = new(7);

    public RandomTextTests()
    {
        _scope = _runtime.Enter();
        DesktopCanvas.Install(_runtime);
    }

    public void Dispose()
    {
        // The scope was entered on the runtime, so it is left before the runtime is disposed.
        _scope.Dispose();
        _runtime.Dispose();
    }

    [Theory]
    [InlineData("❤️")]
    [InlineData("x\u0301")]
    [InlineData("\u0301")]
    public void ATextMayBeginWithALetterOfSeveralGlyphs(string letter)
    {
        var layout = new TextLayout();
        layout.SetText(letter + letter, new TextSettings(10), _runtime.Get<IGlyphs>());
        // A width of 1 makes the layout break lines right at the first letter, and it must still
        // produce lines.
        layout.Arrange(new Vector2(1, 100));
        Assert.NotEmpty(layout.Lines);
    }

    [Fact]
    public void ALetterThatNoFontHasLeavesNoTrace()
    {
        var (glyphs, font) = (new List<ShapedGlyph>(), _runtime.Get<IGlyphs>());
        font.Shape("a\U0010fffd", glyphs);
        Assert.True(font.CanWrite("Größe, ş, 熊 12%…"));
        Assert.False(font.CanWrite("a\U0010fffd"));
        // Index 1 is the glyph after the "a". It must take up no width and have no image.
        Assert.Equal((0, false), (glyphs[1].Advance, font.TryGetImage(glyphs[1].Glyph, out _)));
    }

    [Fact]
    public void ANumberThatCountsKeepsItsWidth()
    {
        var (glyphs, font) = (new List<ShapedGlyph>(), _runtime.Get<IGlyphs>());
        font.Shape("0123456789", glyphs);
        // Distinct leaves one value only if all ten digits advance equally.
        Assert.Single(glyphs.Select(static glyph => glyph.Advance).Distinct());
    }

    [Fact]
    public void EveryTextCanBeShown()
    {
        var (layout, font) = (new TextLayout(), _runtime.Get<IGlyphs>());
        for (var i = 0; i < Texts; i++)
        {
            // The upper bound of Next is exclusive, so this gives 1 to 12 pieces. The box sizes
            // below can be zero.
            var text = Write(1 + _random.Next(12));
            layout.SetText(text, new TextSettings(10, (LayoutAlignment)_random.Next(9), Overflow: (TextOverflow)_random.Next(3)), font);
            layout.Arrange(new Vector2(_random.Next(80), _random.Next(60)));
            layout.FindBestSize(new Vector2(_random.Next(80), _random.Next(60)), 5, 40);
        }
    }

    [Fact]
    public void EveryTextCanBeTypedAndEdited()
    {
        var input = _runtime.Get<InputState>();
        var template = _runtime.Get<AssetDatabase>().Load<SceneObject>("InputField.area")!;
        Key[] keys = [Key.Left, Key.Right, Key.Up, Key.Down, Key.Home, Key.End, Key.Backspace, Key.Delete];
        for (var i = 0; i < Fields; i++)
        {
            var field = template.Instantiate().GetComponent<InputField>()!;
            field.CharacterLimit = _random.Next(30);
            field.ActivateInputField();
            for (var step = 0; step < Steps; step++)
            {
                if (_random.Next(2) == 0)
                    input.TypeText(Write(1 + _random.Next(3)));
                else
                    Press(keys[_random.Next(keys.Length)]);
            }

            // The field is gone before the next one is activated.
            field.SceneObject.DestroyNow();
        }

        void Press(Key key)
        {
            // Shift is not released after the key, so text typed next may arrive with it held,
            // until another press sets it again.
            input.SetKey(Key.Shift, _random.Next(4) == 0);
            input.SetKey(key, true);
            input.SetKey(key, false);
        }
    }

    private string Write(int length) => string.Concat(Enumerable.Range(0, length).Select(_ => Pieces[_random.Next(Pieces.Length)]));
}
