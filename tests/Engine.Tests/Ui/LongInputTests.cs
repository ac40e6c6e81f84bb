/*
 * Checks how an InputField scrolls its text and places the caret and the selection when the text
 * is longer than the field, wraps, or mixes reading directions. Each test writes a template whose
 * attributes tie the field to its parts by id, instantiates it, activates the field and then sends
 * keys through InputState. Expected positions rest on the letter widths at font size 20: 20 units
 * for a Chinese letter, 11 for a Latin one.
 */
using Engine.Input;
using Engine.Tests.Assets;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class LongInputTests : ContentFolderFixture
{
    [Fact]
    public void ALongTextMovesWithItsCaret()
    {
        Write("Field.xml", """
            <Template is="InputField" size="100 40" textComponent="#text" caret="#caret" selection="#selection">
              <Image id="selection" name="Selection" anchor="left" size="0 30"/>
              <Text id="text" name="Text" anchor="fill" fontSize="20" alignment="MiddleLeft" wraps="false"/>
              <Image id="caret" name="Caret" anchor="left" size="4 30"/>
            </Template>
            """);
        var field = Assets.Load<SceneObject>("Field")!.Instantiate().GetComponent<InputField>()!;
        var (text, caret, selection) = (Part("Text"), Part("Caret"), Part("Selection"));
        var input = Runtime.Get<InputState>();
        field.ActivateInputField();

        input.TypeText("猫狗鸟鱼牛羊马鸡");
        // Eight letters take 160 units and the caret 4, so the text moves left by 160 + 4 - 100 =
        // 64. The caret at 160 - 64 = 96 just fits into the field.
        Assert.Equal((-64, 96), (text.AnchoredPosition.X, caret.AnchoredPosition.X));

        // Shift and Home stay down, and the selection runs from the end back to the start, 160
        // wide.
        input.SetKey(Key.Shift, true);
        input.SetKey(Key.Home, true);
        Runtime.Frame(1 / 60.0);
        Assert.Equal((0, 0), (text.AnchoredPosition.X, caret.AnchoredPosition.X));
        Assert.Equal((true, 0, 160), (selection.SceneObject.ActiveSelf, selection.AnchoredPosition.X, selection.Size.X));

        // Typing replaces the whole selection, which hides its image and leaves the caret behind
        // one letter.
        input.TypeText("象");
        Assert.Equal(("象", false, 20), (field.Text, selection.SceneObject.ActiveSelf, caret.AnchoredPosition.X));

        // Find goes by the name attribute, while the # references in the template go by id.
        RectTransform Part(string name) => (RectTransform)field.Transform.Find(name)!;
    }

    [Fact]
    public void ATextOfSeveralLinesIsEditedLineByLine()
    {
        Write("Field.xml", """
            <Template is="InputField" size="60 40" textComponent="#text" caret="#caret" selection="#selection">
              <Image id="selection" name="Selection" anchor="top left" size="0 20"/>
              <Text id="text" name="Text" anchor="fill" fontSize="20" alignment="UpperLeft"/>
              <Image id="caret" name="Caret" anchor="top left" size="4 20"/>
            </Template>
            """);
        var field = Assets.Load<SceneObject>("Field")!.Instantiate().GetComponent<InputField>()!;
        var (text, caret) = ((RectTransform)field.Transform.Find("Text")!, (RectTransform)field.Transform.Find("Caret")!);
        var (input, line) = (Runtime.Get<InputState>(), text.GetComponent<Text>()!.Layout);
        field.ActivateInputField();
        input.TypeText("abcd efgh ijkl");
        Assert.Equal(3, line.Lines.Count);
        // Four letters of 11 units. Two words do not fit into 60, so each word has its own line.
        Assert.Equal(44, caret.AnchoredPosition.X);

        // The field scrolls to the line with the caret: first the last line, then the first one.
        Assert.True(text.AnchoredPosition.Y > 0);
        Press(Key.Up);
        Press(Key.Up);
        // Up keeps the horizontal place, so the caret is behind "abcd", where X goes in.
        Assert.Equal((0, 44, 0), (text.AnchoredPosition.Y, caret.AnchoredPosition.X, caret.AnchoredPosition.Y));
        input.TypeText("X");
        Assert.Equal("abcdX efgh ijkl", field.Text);

        // Home goes to the start of the line, and Shift+Down selects up to the start of the next
        // one. Delete therefore removes "abcdX" with its space.
        Press(Key.Home);
        input.SetKey(Key.Shift, true);
        Press(Key.Down);
        input.SetKey(Key.Shift, false);
        Press(Key.Delete);
        Assert.Equal("efgh ijkl", field.Text);

        void Press(Key key)
        {
            input.SetKey(key, true);
            Runtime.Frame(1 / 60.0);
            input.SetKey(key, false);
            Runtime.Frame(1 / 60.0);
        }
    }

    /// <summary>The first line is Hebrew with a number, the second Latin. The caret moves up from the second line.</summary>
    [Theory]
    [InlineData(0, 8)]
    [InlineData(1, 7)]
    [InlineData(4, 4)]
    [InlineData(6, 1)]
    [InlineData(8, 0)]
    public void TheCaretFindsItsPlaceAmongWordsThatAreReadFromTheRight(int column, int index)
    {
        // The first line is shown from the right, so its left edge is index 8, behind the last
        // Hebrew letter, and its right edge index 0. The number still reads from the left: index 4
        // lies between 1 and 2.
        const string text = "\u05d0\u05d1 12 \u05d2\u05d3 abcdefgh";
        Write("Field.xml", """
            <Template is="InputField" size="95 60" textComponent="#text">
              <Text id="text" name="Text" anchor="fill" fontSize="20" alignment="UpperLeft"/>
            </Template>
            """);
        var field = Assets.Load<SceneObject>("Field")!.Instantiate().GetComponent<InputField>()!;
        var input = Runtime.Get<InputState>();
        field.ActivateInputField();
        input.TypeText(text);
        // The caret starts behind the h, at column 8, and each repeated key down without a release
        // moves it one letter left. Column 6 thus takes two steps.
        for (var i = column; i < 8; i++)
            input.SetKey(Key.Left, true);

        // Up looks for the place nearest to the caret's horizontal position, and X shows which
        // index that was.
        input.SetKey(Key.Up, true);
        input.TypeText("X");
        Assert.Equal(text.Insert(index, "X"), field.Text);
    }
}
