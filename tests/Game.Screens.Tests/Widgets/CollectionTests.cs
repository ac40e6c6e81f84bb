/*
 * Exercises character cells, the panel that shows a lifted cell, pedestals, labels with holes,
 * dropdowns and the display of a party. Most tests make one widget, change it through its public
 * members, let frames pass so that animations and layout can run, and then read the result. Where
 * pointers or world positions matter, the widget is first put under a canvas. Two theories call
 * pure functions and need neither frames nor a canvas.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Account.Modes;
using Game.Screens.Characters;
using Game.Screens.Modes;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Widgets;

/// <summary>Cells of lists, and the panels with their details.</summary>
public sealed class CollectionTests : ScreenTest
{
    /// <summary>
    /// Entering, pointing and punching all change the scale and here interrupt one another every
    /// few frames. If one of them took a half-finished scale as its starting size, the error would
    /// add up over the five rounds.
    /// </summary>
    [Fact]
    public void An_element_keeps_its_size_however_often_it_moves_in_is_pointed_at_or_is_tapped()
    {
        var cell = Make<MetagameCharCell>();
        cell.SceneObject.SetParent(RectTransform.Create("Canvas").AddComponent<Canvas>().SceneObject, keepWorldPose: false);
        Frames(1);
        var (mouse, middle) = (Runtime.Get<InputState>(), CanvasPoints.ToScreen(cell.RectTransform, cell.RectTransform.Position));
        mouse.SetMousePosition(middle);
        Frames(90);
        Assert.True(cell.RectTransform.LocalScale.X > 1.03f);
        for (var i = 0; i < 5; i++)
        {
            cell.Enter(i);
            Frames(2);
            // Even rounds move the mouse away and odd ones bring it back. The last round is 4, so
            // the loop ends with the mouse outside and the scale must return to 1.
            mouse.SetMousePosition(i % 2 == 0 ? Vector2.Zero : middle);
            Frames(2);
            cell.AnimPunchScale();
            Frames(1);
        }

        Frames(90);
        Assert.Equal(1, cell.RectTransform.LocalScale.X, 0.001f);

        // The mouse rests where the cell appears and is tapped.
        mouse.SetMousePosition(middle);
        // With the mouse resting on the cell, both animations must end at the enlarged size of
        // about 1.05 and not at 1.
        foreach (var move in new Action[] { () => cell.Enter(0), () => cell.AnimPunchScale() })
        {
            move();
            Frames(90);
            Assert.InRange(cell.RectTransform.LocalScale.X, 1.03f, 1.07f);
        }
    }

    /// <summary>
    /// Without the special rule the odd indexes are flipped. With it, the pattern repeats after
    /// four: 0 and 3, then 4 and 7.
    /// </summary>
    [Theory]
    [InlineData(false, "1357")]
    [InlineData(true, "0347")]
    public void Neighbours_lean_to_different_sides(bool useSpecialRule, string flipped) =>
        Assert.Equal(flipped, string.Concat(Enumerable.Range(0, 8).Where(index => MetagameCharCell.IsFlipped(index, useSpecialRule))));

    /// <summary>
    /// The arguments are the panel's position, its size of 200 by 200 and the room of 1000 by 600,
    /// with y negative downwards. At x 900 the right edge lies at 1100, so the panel moves by -100.
    /// Above and below, a margin of 15 is kept: y 10 moves by -25 to -15, and y -500, whose lower
    /// edge is at -700, moves by 115 to put that edge at -585.
    /// </summary>
    [Theory]
    [InlineData(-30, -100, 30, 0)]
    [InlineData(900, -100, -100, 0)]
    [InlineData(100, 10, 0, -25)]
    [InlineData(100, -500, 0, 115)]
    public void A_panel_beyond_the_edge_comes_back(float x, float y, float moveX, float moveY) =>
        Assert.Equal(new Vector2(moveX, moveY), SelectedCell.FindCorrection(new Vector2(x, y), new Vector2(200, 200), new Vector2(1000, 600)));

    [Fact]
    public void A_lifted_element_stands_where_it_was()
    {
        var canvas = RectTransform.Create("Canvas").AddComponent<Canvas>();
        var (cell, panel) = (Make<MetagameCharCell>(), Make<SelectedCell>());
        cell.Transform.SetParent(canvas.Transform, keepWorldPose: false);
        panel.Transform.SetParent(canvas.Transform, keepWorldPose: false);
        cell.RectTransform.AnchoredPosition = new Vector2(120, 40);
        var bounce = cell.AddComponent<Bounce>();
        bounce.SetPressed(true);
        Frames(10);
        // The copy is taken while the cell is still pressed, so a scale from the middle of the
        // bounce must not stay in it after the release.
        var copy = panel.SetCell(cell.SceneObject);
        Frames(5);
        bounce.SetPressed(false);
        Frames(60);

        // The window changes its shape while another page covers this one.
        canvas.SceneObject.SetActive(false);
        Runtime.Get<Screen>().Resize(1440, 1080);
        canvas.SceneObject.SetActive(true);
        Frames(60);
        Assert.Empty(Logged);
        Span<Vector3> own = stackalloc Vector3[4];
        Span<Vector3> copied = stackalloc Vector3[4];
        cell.RectTransform.GetWorldCorners(own);
        ((RectTransform)copy.Transform).GetWorldCorners(copied);
        // Corners 1 and 3 lie opposite each other, so comparing both covers the size as well as
        // the position.
        Assert.True(Vector3.Distance(own[1], copied[1]) < 0.5f && Vector3.Distance(own[3], copied[3]) < 0.5f, $"{own[1]} {own[3]} {copied[1]} {copied[3]}");
        panel.Clear();
        // The copy is checked one frame after Clear, which leaves time for its removal.
        Frames(1);
        Assert.False(copy.Exists() || panel.SceneObject.ActiveSelf);
    }

    /// <summary>
    /// The tier runs from 100 to 200 trophies, so 150 gives 0.5. The bar does not fall below 0.06,
    /// which is why 100 shows that instead of 0. A prize waiting to be redeemed counts as begun and
    /// full, even with 20 trophies.
    /// </summary>
    [Theory]
    [InlineData(99, 0, false, 0.06f)]
    [InlineData(100, 0, true, 0.06f)]
    [InlineData(150, 0, true, 0.5f)]
    [InlineData(200, 0, true, 1)]
    [InlineData(20, 1, true, 1)]
    public void A_pedestal_shows_the_way_through_a_tier(int trophies, int prizes, bool hasBegun, float progress)
    {
        var pedestal = Make<CharacterPedestal>();
        pedestal.SetupPedestalMastery(PrestigeTitle.None, trophies, 0, 100, 200);
        pedestal.ToRedeemPrizes = prizes;
        Assert.Equal((hasBegun, progress), (pedestal.HasBegun, pedestal.Progress));
    }

    [Fact]
    public void Won_trophies_are_counted_and_their_end_is_told_once()
    {
        var pedestal = Make<CharacterPedestal>();
        pedestal.SetupPedestalMastery(PrestigeTitle.None, 90, 0, 100, 200);
        var ends = 0;
        pedestal.OnFinishedAnimation += () => ends++;
        pedestal.AddTrophiesAnimation(20);
        // After ten frames the count must be under way, strictly between 90 and 110, which rules
        // out a jump to the end.
        Frames(10);
        Assert.InRange(pedestal.Trophies, 91, 109);
        Frames(60);
        Assert.Equal((110, 1), (pedestal.Trophies, ends));

        // If the bar does not exist yet, the callback runs at once.
        pedestal.SetupPedestalMastery(PrestigeTitle.None, 10, 0, 100, 200);
        // The sum of 30 stays below the tier's start at 100, whereas the 110 before had passed it.
        // No frame runs before the check, so the callback must come from within the call.
        pedestal.AddTrophiesAnimation(20);
        Assert.Equal(2, ends);
        // The later frames must bring the trophies to 30 without a second call for the same
        // animation.
        Frames(70);
        Assert.Equal((30, 2), (pedestal.Trophies, ends));
    }

    [Fact]
    public void Holes_of_a_text_keep_what_was_filled_in()
    {
        var label = Make<RichTextLabel>();
        label.RichTextString = "@ of @";
        // Hole 0 is still unfilled and shows as nothing. The "@" inside the filled-in text must
        // not be taken for another hole.
        label.SetStringToken(1, "a@b");
        Assert.Equal(" of a@b", label.GetComponent<Text>()!.Value);
        label.RichTextString = "@";
        label.SetStringToken(0, "3");
        Assert.Equal("3", label.GetComponent<Text>()!.Value);
    }

    [Fact]
    public void Only_another_choice_is_told()
    {
        var (choices, told) = (Make<DropdownWithTooltipView>(), 0);
        Assert.Equal(DropdownWithTooltipView.NotFound, choices.SelectedOptionKey);
        choices.Setup(new Dictionary<string, string> { ["clan"] = "", ["friends"] = "missions" }, () => told++);
        choices.ToggleDisplayedOptions();
        Frames(2);
        var rows = choices.GetComponentsInChildren<Button>().Where(static button => button.Name == "TouchArea").ToArray();
        // The three clicks give one call: "clan" was already chosen by Setup, "friends" is a
        // change, and the second click on it is none.
        rows[0].Click();
        rows[1].Click();
        rows[1].Click();
        Assert.Equal(("friends", 1), (choices.SelectedOptionKey, told));
    }

    [Fact]
    public void An_open_choice_covers_what_comes_after_it()
    {
        var canvas = RectTransform.Create("Canvas").AddComponent<Canvas>();
        var choices = Make<DropdownWithTooltipView>();
        choices.Transform.SetParent(canvas.Transform, keepWorldPose: false);
        // This area comes later under the same canvas and is large enough to cover the dropdown,
        // so it would catch the taps if the open list did not rise above it.
        RectTransform.Create("Next", canvas.RectTransform).AddComponent<TouchArea>().RectTransform.SizeDelta = new Vector2(2000);
        choices.Setup(new Dictionary<string, string> { ["clan"] = "", ["friends"] = "missions" }, null);
        choices.ToggleDisplayedOptions();
        Frames(3);
        // The search starts at the canvas, so the row is found wherever below it the open list
        // hangs. The last row is "friends".
        var row = canvas.GetComponentsInChildren<Button>().Last(static button => button.Name == "TouchArea");
        new Finger(Runtime).Tap(row);
        Assert.Equal(("friends", true), (choices.SelectedOptionKey, choices.IsOpen));
        // Choosing a row left the list open, and only this tap beside it closes it.
        new Finger(Runtime).Tap(canvas, new Vector2(0, 300));
        Assert.False(choices.IsOpen);
    }

    [Fact]
    public void The_largest_party_is_that_of_ten()
    {
        var mode = Make<GameModeUIComponent>();
        mode.SetMaxPlayersGameMode();
        // A party of 0 still shows one place as taken, since the player is there.
        mode.PartySize = 0;
        Assert.Equal((GameModeType.Deca, "game_mode_deca", 10, 1), (mode.Mode, mode.NameKey, mode.Places.Count, mode.Places.Count(static place => place.IsTaken)));
    }
}
