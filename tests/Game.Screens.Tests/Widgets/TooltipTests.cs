/*
 * Tests tooltips as a player meets them, with simulated fingers, keys and the mouse wheel on real
 * screens. A test opens a screen, waits until it has settled, taps something and then asks
 * IsExplaining, and where the place matters also IsWhole. Waits between taps are part of the
 * cases, because they separate single from double taps and let tooltips open or close. Other tests
 * turn the window or change its size, and check that the tooltip keeps its place and scale.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.BattlePass;
using Game.Screens.Characters;
using Game.Screens.Collections;
using Game.Screens.Events;
using Game.Screens.Leagues;
using Game.Screens.Navigation;
using Game.Screens.Teams;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Widgets;

public sealed class TooltipTests : ScreenTest
{
    private bool IsExplaining => Runtime.Scenes.FindAll<TooltipView>().Any(static tooltip => tooltip.Showing);

    /// <summary>Whether the tooltip is inside the screen, and no bar covers a part of it.</summary>
    private bool IsWhole
    {
        get
        {
            // Single throws unless exactly one tooltip is showing, so IsExplaining has to be asked
            // first.
            var (tooltip, hits) = (Runtime.Scenes.FindAll<TooltipView>().Single(static tooltip => tooltip.Showing), new List<PointerHit>());
            // Made smaller by 2 on each side, so that the points tested at the edges lie inside
            // the balloon and not on its border.
            var area = CanvasPoints.AreaOf(tooltip.GetBalloonContainer()).Expand(-2);
            for (var i = 0; i < 9; i++)
            {
                // Nine points in three rows of three: i = 5 gives (2, 1) / 2 = (1, 0.5), the
                // middle of one side. At each of them the first hit has to belong to the tooltip,
                // and a point that hits nothing fails too.
                Runtime.Get<EventSystem>().FindAll(area.Min + area.Size * new Vector2(i % 3, i / 3) / 2, hits);
                if (hits is not [{ SceneObject: var first }, ..] || !first!.Transform.IsChildOf(tooltip.Transform))
                    return false;
            }

            return area.Min is { X: >= 0, Y: >= 0 } && area.Max.X <= Runtime.Get<Screen>().Width && area.Max.Y <= Runtime.Get<Screen>().Height;
        }
    }

    [Fact]
    public void One_tap_leads_from_one_explained_reward_to_the_next()
    {
        Open<LiveOpsEventResultsPopupViewController>();
        var (finger, tiles) = (new Finger(Runtime), Runtime.Scenes.FindAll<RewardView>().Where(static tile => tile.Explains).ToArray());
        Assert.True(tiles.Length > 2);
        foreach (var tile in tiles)
        {
            // The press is held for a moment to see the tile shrink. This shows that the tap
            // reaches the next tile although the tooltip of the previous one is still open.
            finger.Touch(TouchPhase.Began, Finger.CenterOf(tile));
            Wait(0.1);
            Assert.True(tile.RectTransform.LocalScale.X < 1);
            finger.Touch(TouchPhase.Ended, Finger.CenterOf(tile));
            Wait(0.5);
            See(tile.Title.ToUpperInvariant());
        }

        // A second tap on the same reward only closes its tooltip, and a double tap opens it again like a single one.
        finger.Tap(tiles[^1]);
        Assert.False(IsExplaining);
        // Without this pause the next tap could count as the second half of a double tap. The two
        // taps after it follow each other without a pause on purpose, and have to leave the
        // tooltip open, not open and close it.
        Wait(0.5);
        finger.Tap(tiles[^1]);
        finger.Tap(tiles[^1]);
        Assert.True(IsExplaining);
    }

    /// <summary>Some tooltips point at an element around or beside the tapped one, or wait until their list has scrolled.</summary>
    [Theory]
    [InlineData(typeof(TeamUpSidebarViewController), "team")]
    [InlineData(typeof(LiveEventsController), "TouchArea")]
    [InlineData(typeof(TrophyRoadLeagueInfoPopupViewController), "LeagueChestInfoCell")]
    public void A_second_tap_closes_a_tooltip_also_if_another_finger_comes_between(Type screen, string id)
    {
        SampleScreens.Open(screen);
        Wait(2);
        var (finger, other) = (new Finger(Runtime), new Finger(Runtime, id: 2));
        // The search taps the candidates itself and stops at the first that opens a tooltip, as
        // several elements can share a name. It therefore ends with the tooltip open, which is why
        // the rounds below begin by expecting it closed.
        var button = Buttons.First(button =>
        {
            if (button.Name != id)
                return false;

            finger.Tap(button);
            Wait(1);
            return IsExplaining;
        });

        foreach (var isExplained in new[] { false, true, false })
        {
            // The second finger lands while the first is still down, and is cancelled only after
            // the first is lifted. The tap of the first finger has to count all the same, closing,
            // opening and closing the tooltip in turn.
            finger.Touch(TouchPhase.Began, Finger.CenterOf(button));
            other.Touch(TouchPhase.Began, Vector2.One);
            finger.Touch(TouchPhase.Ended, Finger.CenterOf(button));
            other.Touch(TouchPhase.Canceled, Vector2.One);
            Wait(1);
            Assert.Equal(isExplained, IsExplaining);
        }
    }

    [Fact]
    public void A_tooltip_stays_when_a_disabled_button_in_it_is_tapped()
    {
        Open<TrophyRoadLeagueInfoPopupViewController>();
        var finger = new Finger(Runtime);
        finger.Tap(Buttons.OfType<LeagueAnimalCell>().First());
        Wait(0.5);
        Assert.True(IsExplaining);
        // The texts on the screen stand for its whole state here: a tooltip that closed or changed
        // its content would alter them.
        var texts = Texts;
        finger.Tap(Runtime.Scenes.FindFirst<TooltipView>()!.GetComponentInChildren<CharStatsSlotView>()!);
        Wait(0.5);
        Assert.Equal(texts, Texts);
    }

    [Fact]
    public void The_enter_key_leaves_no_tooltip_behind()
    {
        Open<SelectionMenuController>();
        Wait(1);
        new Finger(Runtime).Tap(Buttons.OfType<CharStatsSlotView>().First());
        Wait(0.3);
        Assert.True(IsExplaining);
        Runtime.Get<InputState>().SetKey(Key.Enter, isDown: true);
        // Much shorter than the waits after taps, so the tooltip has to go with the key itself and
        // not when its time is over.
        Wait(0.05);
        Assert.False(IsExplaining);
    }

    [Fact]
    public void A_tooltip_stays_beside_its_reward_when_the_window_is_turned()
    {
        Open<LiveOpsEventResultsPopupViewController>();
        var tile = Runtime.Scenes.FindAll<RewardView>().First(static tile => tile.Explains);
        new Finger(Runtime).Tap(tile);
        Wait(0.5);
        Span<Vector3> corners = stackalloc Vector3[4];
        // The window is first upright and then wide, with the tooltip left open in between. It
        // gets a second after each change to follow its tile.
        foreach (var (width, height) in (ReadOnlySpan<(int, int)>)[(1125, 2202), (2202, 1125)])
        {
            Runtime.Get<Screen>().Resize(width, height);
            Wait(1);
            tile.RectTransform.GetWorldCorners(corners);
            Assert.True(IsExplaining);
            // The tooltip points at the middle between corners 1 and 2 of the tile, in world
            // coordinates. These are read again after each change, since the layout moves the tile
            // as well.
            Assert.Equal(0, Vector3.Distance((corners[1] + corners[2]) / 2, Runtime.Scenes.FindFirst<TooltipView>()!.RectTransform.Position), 0.01f);
        }
    }

    /// <summary>The canvas of a road is larger there itself.</summary>
    [Fact]
    public void A_tooltip_is_as_large_on_a_road_in_an_upright_window_as_in_a_popup()
    {
        var screen = Runtime.Get<Screen>();
        screen.Resize(1080, 1920);
        Open<BattlePassContainerViewController>();
        Wait(2);
        // Looks for a reward that cannot be claimed yet, as a tap has to explain it and not
        // collect it. Its centre must be between 400 and 900 of the 1080 pixels in width, so that
        // it can be tapped.
        new Finger(Runtime).Tap(Find<List>("road").GetComponentsInChildren<BattlePassRoadReward>().First(static reward => reward.Model is { IsReady: false, Reward: not null } && Finger.CenterOf(reward).X is > 400 and < 900));
        Wait(0.5);
        var tooltip = Runtime.Scenes.FindAll<TooltipView>().Single(static tooltip => tooltip.Showing);
        // The size on the screen is the scale of the canvas times that of the balloon. On a larger
        // canvas the balloon has to be scaled down by as much, so that the product stays the same.
        Assert.Equal(1.7f * ScreenScale.Of(screen), tooltip.GetComponentInParent<Canvas>()!.ScaleFactor * tooltip.GetBalloonContainer().LocalScale.X, 0.01f);
    }

    /// <summary>Rewards at the top of the screen have no room above, since it ends there, or at the wallet.</summary>
    [Theory]
    [InlineData(typeof(LiveOpsRankingPopupViewController))]
    [InlineData(typeof(LiveEventsController))]
    [InlineData(typeof(LiveEventsController), "Contests")]
    [InlineData(typeof(LiveEventsController), "Contests", true)]
    [InlineData(typeof(BattlePassContainerViewController))]
    [InlineData(typeof(LiveOpsCollectionsViewController))]
    public void Every_reward_is_explained_where_nothing_covers_its_tooltip(Type screen, string? tab = null, bool isUpright = false)
    {
        // The size is set before the screen opens, so it is laid out upright from the start.
        if (isUpright)
            Runtime.Get<Screen>().Resize(1080, 1920);

        SampleScreens.Open(screen);
        Wait(2);
        if (tab != null)
            Tap(tab);

        // Tiles say themselves whether they explain anything. Rewards of the road are taken only
        // while they are not ready, because a tap on a ready one is no request for an explanation.
        UiBehaviour[] rewards =
        [
            .. Runtime.Scenes.FindAll<RewardView>().Where(static reward => reward.Explains),
            .. Runtime.Scenes.FindAll<BattlePassRoadReward>().Where(static reward => reward.Model is { IsReady: false, Reward: not null }),
        ];
        rewards = [.. rewards.Where(reward => Runtime.Get<EventSystem>().IsInReach(reward.SceneObject))];
        // Without this, a screen that has no reward in reach would pass with nothing tested.
        Assert.NotEmpty(rewards);
        foreach (var reward in rewards)
        {
            new Finger(Runtime).Tap(reward);
            Wait(0.5);
            // The order of the two matters, as IsWhole throws when no tooltip is showing. The
            // message gives the centre of the reward, to find the one that failed among many.
            Assert.True(IsExplaining && IsWhole, $"{Finger.CenterOf(reward)}");
            // Closes the tooltip so that the next tap starts without one, and neither closes it
            // nor meets it in its way.
            TooltipView.CloseExplanation(reward.Transform);
        }
    }

    [Fact]
    public void A_tooltip_does_not_jump_to_the_other_side_when_its_text_grows()
    {
        Runtime.Get<Screen>().Resize(1440, 1080);
        Open<LiveEventsController>();
        Wait(2);
        // Takes a reward further than 500 from the bottom edge of the coordinates, where the side
        // chosen for a short text may not suit a long one.
        var reward = Runtime.Scenes.FindAll<RewardView>().First(reward => reward.Explains && Finger.CenterOf(reward).Y > 500 && Runtime.Get<EventSystem>().IsInReach(reward.SceneObject));
        TooltipView.Explain(reward.RectTransform, "", "More");
        Wait(0.5);
        var balloon = Runtime.Scenes.FindAll<TooltipView>().Single(static tooltip => tooltip.Showing).GetBalloonContainer();
        // The pivot tells on which side of the reward the balloon is. It is read while the text is
        // one word long and must be the same once 80 words have made the balloon at least 100
        // higher.
        var (side, height) = (balloon.Pivot, balloon.Size.Y);
        Runtime.Scenes.FindFirst<SimpleTooltipContent>()!.Content = string.Join(' ', Enumerable.Repeat("More", 80));
        Wait(0.5);
        Assert.True(balloon.Size.Y > height + 100);
        Assert.Equal(side, balloon.Pivot);

        // A longer text also takes longer to read.
        Wait(6);
        // About six and a half seconds after the text grew the tooltip is still open, and twelve
        // seconds later it has to be gone.
        Assert.True(IsExplaining);
        Wait(10);
        Wait(2);
        Assert.False(IsExplaining);
    }

    [Fact]
    public void A_swipe_beside_a_tooltip_scrolls_the_road_and_claims_nothing()
    {
        Open<ProgressionViewController>();
        Wait(3);
        Tap("season");
        Assert.True(IsExplaining);

        var middle = Find<List>("road").Scroller;
        var step = Buttons.OfType<RoadStepView>().First(static step => step.Step is { HasReward: true });
        // Counts clicks on the step where the swipe begins, since a drag that starts on a button
        // must not end as a tap on it.
        var (taps, place) = (0, middle.ScrollPosition);
        step.OnClick.Add(() => taps++);
        // The finger moves left in growing steps up to 200 in all. That one gesture has to close
        // the tooltip and scroll the road by more than 50, so the player need not close the
        // tooltip first.
        new Finger(Runtime).Drag(step, Vector2.Zero, new(-40, 0), new(-90, 0), new(-200, 0));
        Assert.Equal((0, false, true), (taps, IsExplaining, middle.ScrollPosition > place + 50));
    }

    [Fact]
    public void The_mouse_wheel_scrolls_a_list_and_leaves_no_tooltip_behind()
    {
        Open<BattlePassContainerViewController>();
        Wait(2);
        var road = Find<List>("road");
        new Finger(Runtime).Tap(road.GetComponentsInChildren<BattlePassRoadReward>().First(static reward => reward.Model is { IsReady: false, Reward: not null } && Finger.CenterOf(reward).X is > 300 and < 1800));
        Wait(0.5);
        Assert.True(IsExplaining);
        var input = Runtime.Get<InputState>();
        // The wheel acts on what is under the mouse, so the pointer has to be over the road before
        // the scroll is added.
        input.SetMousePosition(Finger.CenterOf(road));
        input.AddScroll(new(0, -1));
        Wait(0.1);
        Assert.False(IsExplaining);
    }
}
