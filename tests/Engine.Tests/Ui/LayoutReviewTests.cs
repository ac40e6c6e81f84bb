/*
 * Checks that LayoutReview reports layout mistakes a player would notice and stays silent about
 * harmless arrangements. Each test writes templates to the content folder, loads and instantiates
 * them, runs a frame so that the layout is settled, and only then calls LayoutReview.Run, which
 * returns the problems as text.
 */
using Engine.Rendering;
using Engine.Tests.Assets;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class LayoutReviewTests : ContentFolderFixture
{
    /// <summary>
    /// The numbers follow from the sizes: two 100 wide buttons 60 apart share 40 units, and insets
    /// of 60 and 60 leave a height of 100 - 120 = -20. The cases with null hold the exceptions: a
    /// button inside another button, buttons with a full-size image drawn between them, and a
    /// button that a mask cuts off.
    /// </summary>
    [Theory]
    [InlineData("""<Text text="far too much for this" fontSize="40" wraps="false" size="200 60"/>""", "needs 222 more units of width")]
    [InlineData("""<Text text="one two three" fontSize="40" size="130 60"/>""", "of height")]
    [InlineData("""<Button id="a" size="100 100"/><Button id="b" size="100 100" at="60 0"/>""", "a and Screen/b overlap by 40 x 100 units")]
    [InlineData("""<Button size="100 100" anchor="left" at="-40 0"/>""", "out of sight")]
    [InlineData("""<Group size="100 100"><Image id="bar" anchor="fill" insets="0 0 60 60"/></Group>""", "a size below zero: 100 x -20")]
    [InlineData("""<Button size="100 100"><Button size="50 50" at="50 50"/></Button><Text text="fits" fontSize="40" size="200 60" at="0 200"/>""", null)]
    [InlineData("""<Button size="100 100"/><Image anchor="fill"/><Button size="90 90" at="20 0"/>""", null)]
    [InlineData("""<Group size="200 200"><Mask/><Button size="100 100" at="120 0"/></Group>""", null)]
    public void What_a_player_would_find_wrong_is_told(string elements, string? problem)
    {
        Write("Screen.xml", $"<Template is=\"Canvas\">{elements}</Template>");
        Assets.Load<SceneObject>("Screen")!.Instantiate();
        Runtime.Frame(1 / 60.0);
        var found = LayoutReview.Run();
        // Null stands for no finding at all. Otherwise there must be exactly one, so a second
        // report about the same mistake fails too.
        if (problem == null)
            Assert.Empty(found);
        else
            Assert.Contains(problem, Assert.Single(found), StringComparison.Ordinal);
    }

    /// <summary>The same place has different coordinates on canvases that grow differently.</summary>
    [Fact]
    public void Elements_of_two_canvases_overlap_where_a_player_sees_it()
    {
        Runtime.Get<Screen>().Resize(720, 1280);
        Write("Large.xml", """<Template><Canvas leastWidth="1300"/><Button id="a" size="100 100" at="300 0"/></Template>""");
        Write("Small.xml", """<Template><Canvas/><Button id="b" size="100 100" at="300 0"/><Button id="c" size="100 100" at="500 0"/></Template>""");
        Assets.Load<SceneObject>("Large")!.Instantiate();
        Assets.Load<SceneObject>("Small")!.Instantiate();
        Runtime.Frame(1 / 60.0);
        // Button b has the same coordinates as a but must not be reported, since its canvas has
        // another scale. Only c, at 500 in its own units, meets a on the screen.
        Assert.Contains("Large/a and Small/c overlap", Assert.Single(LayoutReview.Run()), StringComparison.Ordinal);
    }
}
