/*
 * Checks how XML templates become UI objects: styles, named parts, event wiring and error
 * messages. The constructor writes a kit that the tests share, with a picture, a look and the
 * templates that serve as styles. Each test then writes its own Screen.xml, loads it by name
 * through Assets and inspects the object tree. Mistakes in the markup are not thrown but end up in
 * Logged, so the tests for valid markup check that it is empty before they look at the result.
 */
using System.Numerics;
using Engine.Tests.Assets;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class CanvasElementTests : ContentFolderFixture
{
    /// <summary>
    /// Button.buy builds on Button.primary, so its values lie over those of the other: the label's
    /// font size becomes 40 instead of 30, and the icon, which starts inactive, gets a sprite. In
    /// Panel.popup, the group named content fills the panel and receives the children that a screen
    /// writes inside it.
    /// </summary>
    public CanvasElementTests()
    {
        Write("coin.svg", "<svg/>");
        Write("Kit.set.xml", """
            <Assets>
              <PanelLook name="Green" radius="12"/>
              <Template name="Button.primary">
                <Button is="Panel" size="200 80" look="@Green"/>
                <Image id="icon" active="false"/>
                <Text id="label" fontSize="30"/>
              </Template>
              <Template name="Button.buy" template="@Button.primary" label="Buy" label.fontSize="40"><icon sprite="@coin" size="70 70"/></Template>
              <Template name="Panel.popup">
                <Panel look="@Green"/>
                <Group id="content" anchor="fill"/>
                <Text id="title"/>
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
        // A mistake in the markup would leave its message here, which says more than the null
        // reference that would follow below.
        Assert.Empty(Logged);

        var panel = screen.GetComponentInChildren<Panel>()!;
        Assert.Equal((12, new Vector2(600, 400)), (panel.Look!.Radius, panel.RectTransform.Size));
        Assert.Equal(0.5f, panel.GetComponent<CanvasGroup>()!.Alpha);
        Assert.Equal("Shop", panel.Transform.Find("title")!.GetComponent<Text>()!.Value);

        var button = panel.Transform.Find("content/buy")!.GetComponent<Button>()!;
        // The content group fills the panel of 600 by 400, so its top left corner lies at (-300,
        // 200) from the middle; adding (10, -20) gives (-290, 180).
        Assert.Equal(new Vector3(-290, 180, 0), button.RectTransform.LocalPosition);
        var label = button.GetComponentInChildren<Text>()!;
        // The button's own text and fontSize reach its label, where 40 replaces the 30 of
        // Button.primary.
        Assert.Equal(("Buy", 40), (label.Value, label.FontSize));
        Assert.Equal("coin", button.Transform.Find("icon")!.GetComponentInChildren<Image>()!.Sprite!.Name);
        button.Click();
        // The click runs Buy(3) from the markup on the SampleScreen component at the root, with
        // the number as its argument.
        Assert.Equal(3, screen.GetComponent<SampleScreen>()!.Bought);
    }

    [Fact]
    public void A_style_changes_the_named_parts_of_another_one()
    {
        Write("Screen.xml", """<Template><Engine.Ui.Button style="buy" icon.size="90 90"/></Template>""");
        var screen = Assets.Load<SceneObject>("Screen")!;
        Assert.Empty(Logged);
        var button = screen.GetComponentInChildren<Button>()!;
        var icon = button.Transform.Find("icon")!;
        // The size on the screen wins over the 70 by 70 of Button.buy, whose sprite remains. The
        // part is active although Button.primary switches it off.
        Assert.Equal((new Vector2(90), "coin", true), (((RectTransform)icon).Size, icon.GetComponent<Image>()!.Sprite!.Name, icon.SceneObject.ActiveSelf));
        Assert.Equal(("Buy", 40), (button.GetComponentInChildren<Text>()!.Value, button.GetComponentInChildren<Text>()!.FontSize));
        // The look comes from two templates down, by way of Button.buy and Button.primary.
        Assert.Equal("Green", button.GetComponent<Panel>()!.Look!.Name);
    }

    [Fact]
    public void A_widget_has_the_parts_of_its_own_template_among_others_of_their_names()
    {
        Write("SampleBadge.xml", """<Template><SampleBadge/><Text id="number" text="1"/></Template>""");
        // The outer text has the same id and comes first, so a search from the root would find
        // "outer" instead of the badge's own "1".
        Write("Screen.xml", """<Template><SampleScreen/><Text id="number" text="outer"/><SampleBadge/></Template>""");
        var screen = Assets.Load<SceneObject>("Screen")!;
        Assert.Empty(Logged);
        Assert.Equal("1", screen.GetComponentInChildren<SampleBadge>()!.Number.Value);
    }

    [Theory]
    [InlineData("""<Button style="primry"/>""", "primry")]
    [InlineData("""<Button style="primary" txt="Buy"/>""", "txt")]
    [InlineData("""<Text icon="coin"/>""", "<Text> has neither a field nor a part \"icon\"")]
    [InlineData("""<Button style="primary" icon.sise="3"/>""", "The part \"icon\" has no \"sise\"")]
    [InlineData("""<Panel anchor="top top-left"/>""", "anchor")]
    public void MistakesAreNamedWithTheirLine(string element, string named)
    {
        // The line break puts the element on the second line, which the message has to name as
        // Screen.xml(2).
        Write("Screen.xml", $"<Template>\n{element}\n</Template>");
        // One mistake is enough for the whole template to load as null.
        Assert.Null(Assets.Load<SceneObject>("Screen"));
        Assert.Contains(Logged, text => text.StartsWith("Screen.xml(2)", StringComparison.Ordinal) && text.Contains(named, StringComparison.Ordinal));
    }
}
