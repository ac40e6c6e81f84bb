/*
 * Drives widgets through their properties, methods and callbacks and checks what a player would
 * see or be told. Frames lets the game run on, so an assertion straight after a setter demands
 * that the change shows at once, while one after Frames covers animations, countdowns and delayed
 * callbacks. Several tests also reach services through Runtime, such as the clock, the analytics
 * and the asset database, and these have to be the same ones that the widgets use.
 */
using System.Numerics;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Widgets;

public sealed class WidgetTests : ScreenTest
{
    private enum Page
    {
        News,
        Clan,
    }

    [Fact]
    public void A_button_shows_what_its_type_and_its_own_changes_say()
    {
        var button = Make<PrimaryButton>();
        (button.Type, button.Text) = (PrimaryButtonType.PurchaseGems, "350");
        Assert.Equal(("350", "gem", true), (button.TextComponent.Value, button.IconImage!.Sprite!.Name, button.IconImage.SceneObject.ActiveSelf));
        button.SetTextColor(new Color(1, 0, 0));
        button.HideIcon();
        // Reset brings back the icon that HideIcon took away, but it must keep the text colour
        // that was set by hand.
        button.Reset();
        Assert.Equal((new Color(1, 0, 0), true), (button.GetTextColor(), button.IconImage.SceneObject.ActiveSelf));

        // No type is declared for this number, so the button has to log the gap and fall back to
        // the secondary look instead of failing.
        button.Type = (PrimaryButtonType)2000;
        Assert.Contains(Logged, static entry => entry.Text.Contains("does not contain [2000]", StringComparison.Ordinal));
        Assert.Equal("SecondaryLook", button.GetComponent<Panel>()!.Look!.Name);
    }

    [Fact]
    public void A_button_shows_at_any_time_whether_it_can_be_pressed()
    {
        var button = Make<PrimaryButton>();
        // The button has already been running for a while here, so the look has to follow
        // Interactable itself and not only the first setup. No frames pass between the changes
        // below and their checks.
        Frames(20);
        button.Interactable = false;
        Assert.Equal("DisabledLook", button.GetComponent<Panel>()!.Look!.Name);
        button.Interactable = true;
        Assert.Equal("SecondaryLook", button.GetComponent<Panel>()!.Look!.Name);
    }

    [Fact]
    public void An_arrow_that_is_hidden_in_its_jump_does_not_grow()
    {
        var arrow = RectTransform.Create("Arrow").AddComponent<UpgradeArrow>();
        for (var i = 0; i < 5; i++)
        {
            arrow.SceneObject.SetActive(true);
            Frames(5);
            // Five frames land in the middle of the jump. Without this check the test would also
            // pass for an arrow that never moves.
            Assert.NotEqual(1, arrow.RectTransform.LocalScale.X);
            arrow.SceneObject.SetActive(false);
            // Hiding has to restore the scale at once. If the next jump started from a scale left
            // over by this one, the error would add up over the five rounds.
            Assert.Equal(1, arrow.RectTransform.LocalScale.X);
        }
    }

    /// <summary>More rows only take the place of one where they show the elements clearly larger. Elements that grow leave a margin.</summary>
    [Theory]
    [InlineData(2202, 1125, 1, 1)]
    [InlineData(2202, 3915, 1.7f, 2)]
    [InlineData(2202, 2400, 1.267f, 2)]
    [InlineData(2202, 1600, 1, 1)]
    [InlineData(1500, 1125, 0.75f, 1)]
    public void Elements_fill_each_shape_of_window_in_the_rows_that_show_them_largest(float width, float height, float scale, int count)
    {
        var rows = RectTransform.Create("Rows").AddComponent<FittingRows>();
        rows.RectTransform.SizeDelta = new Vector2(width, height);
        RectTransform[] elements = [RectTransform.Create("Animal", rows.Transform), RectTransform.Create("Card", rows.Transform)];
        // Two of these need 2000 by 900 in one row, or 1000 by 1800 in two. A width of 1500
        // therefore gives 1500 / 2000 = 0.75, and a height of 2400 allows 2400 / 1800 = 1.33 in
        // two rows, of which 1.267 is left after the margin.
        foreach (var element in elements)
            element.SizeDelta = new Vector2(1000, 900);

        LayoutSystem.RebuildNow(rows.RectTransform);
        Assert.Equal(scale, rows.Scale, 0.01f);
        // Elements in one row share the same height, so the number of different Y values is the
        // number of rows.
        Assert.Equal(count, elements.Select(static element => element.LocalPosition.Y).Distinct().Count());
        // The middle between both elements is the middle of the parent, whether they stand side by
        // side or one above the other.
        Assert.Equal(Vector3.Zero, (elements[0].LocalPosition + elements[1].LocalPosition) / 2);
    }

    [Fact]
    public void Whatever_turns_keeps_its_size()
    {
        var rays = RectTransform.Create("Rays").AddComponent<SimpleRotator>();
        // Each frame's small rounding error would build up in the rotation. A quaternion whose
        // length drifts away from 1 no longer stands for a pure rotation and would distort the
        // object.
        Frames(5000);
        Assert.Equal(1, rays.Transform.LocalRotation.Length(), 1e-5f);
    }

    /// <summary>
    /// Zero and negative amounts show nothing, even if only numbers are wanted. A single new thing
    /// is an exclamation mark unless onlyNumber asks for the digit, and 12 is a number either way.
    /// </summary>
    [Theory]
    [InlineData(0, false, "")]
    [InlineData(-3, true, "")]
    [InlineData(1, false, "!")]
    [InlineData(1, true, "1")]
    [InlineData(12, false, "12")]
    public void A_badge_tells_how_much_is_new(int amount, bool onlyNumber, string shown)
    {
        var badge = Make<BadgeView>();
        badge.SetAmount(amount, onlyNumber);
        // Text and opacity have to agree: the badge is fully opaque exactly when it has something
        // to show.
        Assert.Equal((shown, shown != ""), (badge.GetComponentInChildren<Text>()!.Value, badge.GetComponent<CanvasGroup>()!.Alpha == 1));
    }

    [Fact]
    public void Only_players_taps_on_tabs_are_told()
    {
        var tabs = new TabBar<Page>(new(Page.News, "news"), new(Page.Clan, "clan"));
        var told = new List<Page>();
        tabs.TabChanged += told.Add;
        // A selection made by code changes the tab but must not raise TabChanged.
        tabs.Selected = Page.Clan;
        // Setting IsSelected on the tab itself stands for the player's tap, and accounts for the
        // one call that is expected.
        tabs[Page.News].IsSelected = true;
        // From here on neither choosing another tab nor deselecting the present one may have an
        // effect, so News stays selected and the count stays at 1.
        tabs.IsSelectionEnabled = false;
        tabs[Page.Clan].IsSelected = true;
        tabs[Page.News].IsSelected = false;
        Assert.Equal((Page.News, 1), (tabs.Selected, told.Count));
    }

    [Fact]
    public void A_clock_counts_down_and_tells_its_end_once()
    {
        var ends = 0;
        var clock = Make<ClockBannerView>();
        clock.SetExpirationTime(Game.Platform.Clock.AppDateTime.UtcNow.AddSeconds(0.5), () => ends++);
        Frames(3);
        Assert.Equal(1, ends);

        // An end in the past raises the callback as well.
        clock.SetExpirationTime(Game.Platform.Clock.AppDateTime.UtcNow, () => ends++);
        Frames(3);
        Assert.Equal(2, ends);

        var next = Game.Platform.Clock.AppDateTime.UtcNow.AddHours(2);
        // The callback sets a new end while the clock is still handling the old one. The clock
        // must not clear or overwrite its time after the call, or the new end would be lost.
        clock.SetExpirationTime(Game.Platform.Clock.AppDateTime.UtcNow.AddSeconds(-5), () => clock.SetExpirationTime(next, null));
        Frames(3);
        Assert.Equal(next, clock.ExpirationTime);
    }

    /// <summary>An element that a list reuses must not show the time of the previous item.</summary>
    [Fact]
    public void A_clock_shows_another_end_at_once()
    {
        var now = Runtime.Get<Platform.Clock.SafeClock>().Now();
        var clock = Make<OfferClock>();
        // 90 seconds are one minute and 30 seconds. The text is read before any frame has passed,
        // so the setter has to write it.
        clock.EndsAt = now + 90;
        Assert.Equal("1m 30s", clock.GetComponentsInChildren<Text>().Single().Value);
        clock.SceneObject.SetActive(false);
        // The end changes while the clock is hidden, and the text must be right as soon as it is
        // shown again. 7200 seconds are exactly two hours, so no minutes are written.
        clock.EndsAt = now + 7200;
        clock.SceneObject.SetActive(true);
        Assert.Equal("2h", clock.GetComponentsInChildren<Text>().Single().Value);

        var ends = 0;
        clock.OnExpired.Add(() => ends++);
        // An end in the past empties the text at once, and the three frames must raise OnExpired
        // once, not once per frame.
        clock.EndsAt = now - 5;
        Assert.Equal("", clock.GetComponentsInChildren<Text>().Single().Value);
        Frames(3);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void A_clock_reports_an_end_in_61_days_once()
    {
        var analytics = new Platform.Tests.RemoteSettings.RecordedAnalytics();
        Runtime.Get<Platform.Reporting.GameAnalytics>().AddLogger(analytics);
        var now = Runtime.Get<Platform.Clock.SafeClock>().Now();
        var (clock, view) = (Make<OfferClock>(), RectTransform.Create("ShopView").AddComponent<CanvasView>());
        // The report names the view around the clock, so the clock has to lie below ShopView
        // before an end is set.
        clock.SceneObject.SetParent(view.SceneObject);
        (clock.Product, clock.EndsAt) = ("gems_1", now + (59 * 24 * 60 * 60));
        Frames(2);
        Assert.Empty(analytics.Events);

        // The limit for a report lies somewhere between the 59 days that passed silently and these
        // 61. Neither 100 more frames nor hiding and showing the clock may send the same report
        // again.
        clock.EndsAt = now + (61 * 24 * 60 * 60);
        Frames(100);
        clock.SceneObject.SetActive(false);
        clock.SceneObject.SetActive(true);
        Frames(2);
        Assert.StartsWith("ClockBannerError ShopView gems_1 ", Assert.Single(analytics.Events));
    }

    [Fact]
    public void A_balloon_closes_by_itself_and_on_a_tap_beside_it()
    {
        var calls = new List<string>();
        var tooltip = Make<TooltipView>();
        (tooltip.HideCallback, tooltip.ClickOverlayCallback) = (() => calls.Add("hidden"), () => calls.Add("tapped"));
        // Position 0 is not the very edge of the balloon: the pivot stays at 0.15 of its width.
        tooltip.ArrowPosition = 0;
        tooltip.Show(default(System.Numerics.Vector3), AnchorType.Top);
        Assert.Equal(0.15f, tooltip.GetBalloonContainer().Pivot.X, 0.001f);
        // The balloon is still open after 290 frames and closed after 310, so its time ends in
        // between. Closing by itself calls only HideCallback.
        Frames(290);
        Assert.True(tooltip.Showing);
        Frames(20);
        Assert.Equal((false, "hidden"), (tooltip.Showing, string.Join(' ', calls)));

        tooltip.Show(default(System.Numerics.Vector3), AnchorType.Left, autoClose: false);
        // Without autoClose the tap is what closes the balloon. ClickOverlayCallback comes first
        // and HideCallback after it, which gives "tapped hidden" behind the earlier "hidden".
        tooltip.Transform.FindDeep("overlay")!.GetComponent<Button>()!.Click();
        Assert.Equal("hidden tapped hidden", string.Join(' ', calls));
    }

    [Fact]
    public void A_counter_shows_what_was_earned_when_it_arrives()
    {
        var canvas = RectTransform.Create("Canvas").AddComponent<Canvas>();
        var counter = Make<CurrencyView>();
        counter.Transform.SetParent(canvas.Transform);
        counter.Amount = 100;
        Earn(50);
        Frames(30);
        // The amount is still on its way, so the old 100 stays until the callback in Earn adds the
        // 50.
        Assert.Equal(("100", true), (counter.GetComponentInChildren<Text>()!.Value, counter.IsEarning));
        Frames(200);
        Assert.Equal(("150", false), (counter.GetComponentInChildren<Text>()!.Value, counter.IsEarning));
        // The counter itself is the one child left. Whatever flew across the canvas has to be
        // gone.
        Assert.Equal(1, canvas.Transform.ChildCount);

        // A hidden counter ends its animations, and shows the present amount when it comes back.
        Earn(250);
        // Hiding must still run the callback of the unfinished animation, or the 250 would be
        // missing from 150 + 250 = 400.
        counter.SceneObject.SetActive(false);
        counter.SceneObject.SetActive(true);
        Frames(2);
        Assert.Equal(("400", false, 1), (counter.GetComponentInChildren<Text>()!.Value, counter.IsEarning, canvas.Transform.ChildCount));

        void Earn(int amount) => counter.Earn(new System.Numerics.Vector3(-300, -200, 0), amount, () => counter.Amount += amount);
    }

    /// <summary>
    /// A type that is no plain picture name, such as "../bow", must not lead to the bow by a detour
    /// and gets the common item picture.
    /// </summary>
    [Theory]
    [InlineData(RewardCategory.Currency, "hard", "gem")]
    [InlineData(RewardCategory.Currency, "soft", "coin")]
    [InlineData(RewardCategory.Item, "bow", "bow")]
    [InlineData(RewardCategory.Item, "../bow", "item_tag_common")]
    [InlineData(RewardCategory.Character, "locked", "icon_new_char")]
    public void Rewards_look_like_what_they_are(RewardCategory category, string type, string picture)
    {
        var pictures = Runtime.Get<AssetDatabase>().Load<RewardPictures>("RewardPictures")!;
        Assert.Equal(picture, pictures.Find(new Reward { Category = category, Type = type })!.Name);
    }

    [Fact]
    public void Chests_and_stickers_have_pictures_of_their_own_and_things_dress_for_the_season()
    {
        var pictures = Runtime.Get<AssetDatabase>().Load<RewardPictures>("RewardPictures")!;
        var (first, second) = (Find(RewardCategory.Chest, "chest_1"), Find(RewardCategory.Chest, "chest_2"));
        Assert.NotSame(first, second);
        Assert.NotEqual("heart", Find(RewardCategory.Sticker, "cat_skin0_type1").Name);

        // Rewards without a seasonal picture keep the usual one.
        Account.AbTests.Data.Groups["asset_group"] = "unique";
        // The pictures were loaded before the group was set, so Find has to look at the group on
        // each call and not only on loading.
        Assert.Equal("bow_unique", Find(RewardCategory.Item, "bow").Name);
        Assert.Same(first, Find(RewardCategory.Chest, "chest_1"));

        Sprite Find(RewardCategory category, string type) => pictures.Find(new Reward { Category = category, Type = type })!;
    }
}
