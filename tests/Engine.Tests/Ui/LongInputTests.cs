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
        Assert.Equal((-64, 96), (text.AnchoredPosition.X, caret.AnchoredPosition.X));

        input.SetKey(Key.Shift, true);
        input.SetKey(Key.Home, true);
        Runtime.Frame(1 / 60.0);
        Assert.Equal((0, 0), (text.AnchoredPosition.X, caret.AnchoredPosition.X));
        Assert.Equal((true, 0, 160), (selection.SceneObject.ActiveSelf, selection.AnchoredPosition.X, selection.Size.X));

        input.TypeText("象");
        Assert.Equal(("象", false, 20), (field.Text, selection.SceneObject.ActiveSelf, caret.AnchoredPosition.X));

        RectTransform Part(string name) => (RectTransform)field.Transform.Find(name)!;
    }
}
