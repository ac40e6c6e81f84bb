using System.Numerics;
using Engine.Tests.Assets;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class CanvasElementTests : ContentFolderFixture
{
    public CanvasElementTests()
    {
        Write("coin.svg", "<svg/>");
        Write("Kit.set.xml", """
            <Assets>
              <PanelLook name="Green" radius="12"/>
              <Template name="Button.primary">
                <RectTransform size="200 80"/>
                <Engine.Ui.Panel look="@Green"/>
                <Engine.Ui.Button/>
                <Image name="Icon" active="false"/>
                <Text name="Label" fontSize="30"/>
              </Template>
              <Template name="Panel.popup">
                <Engine.Ui.Panel look="@Green"/>
                <Object name="Content"><RectTransform anchor="fill"/></Object>
                <Text name="Title"/>
              </Template>
            </Assets>
            """);
    }

    [Fact]
    public void AScreenIsWrittenInStylesAndWiredToItsMethods()
    {
        Write("Screen.xml", """
            <Template>
              <RectTransform/>
              <SampleScreen/>
              <Panel style="popup" text="Shop" size="600 400">
                <CanvasGroup alpha="0.5"/>
                <Button id="buy" style="primary" text="Buy" icon="coin" onClick="Buy(3)" anchor="top left" at="10 -20" fontSize="40"/>
              </Panel>
            </Template>
            """);

        var screen = Assets.Load<SampleScreen>("Screen")!.SceneObject.Instantiate();
        Assert.Empty(Logged);

        var panel = screen.GetComponentInChildren<Panel>()!;
        Assert.Equal((12, new Vector2(600, 400)), (panel.Look!.Radius, panel.RectTransform.Size));
        Assert.Equal(0.5f, panel.GetComponent<CanvasGroup>()!.Alpha);
        Assert.Equal("Shop", panel.Transform.Find("Title")!.GetComponent<Text>()!.Value);

        var button = panel.Transform.Find("Content/buy")!.GetComponent<Button>()!;
        Assert.Equal(new Vector3(-290, 180, 0), button.RectTransform.LocalPosition);
        var label = button.GetComponentInChildren<Text>()!;
        Assert.Equal(("Buy", 40), (label.Value, label.FontSize));
        Assert.Equal("coin", button.Transform.Find("Icon")!.GetComponentInChildren<Image>()!.Sprite!.Name);
        button.Click();
        Assert.Equal(3, screen.GetComponent<SampleScreen>()!.Bought);
    }

    [Theory]
    [InlineData("""<Button style="primry"/>""", "primry")]
    [InlineData("""<Button style="primary" txt="Buy"/>""", "txt")]
    [InlineData("""<Text icon="coin"/>""", "Icon")]
    [InlineData("""<Panel anchor="top top-left"/>""", "anchor")]
    public void MistakesAreNamedWithTheirLine(string element, string named)
    {
        Write("Screen.xml", $"<Template>\n{element}\n</Template>");
        Assert.Null(Assets.Load<SceneObject>("Screen"));
        Assert.Contains(Logged, text => text.StartsWith("Screen.xml(2)", StringComparison.Ordinal) && text.Contains(named, StringComparison.Ordinal));
    }
}
