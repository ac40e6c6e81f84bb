/*
 * Tests the bars, strips and cards that show progress, and the loading tips and translated texts
 * beside them. Most tests make one widget, set it up with plain numbers and read back its fill,
 * states or label, while Frames moves animations on by a fixed number of pictures. The tips need
 * no widget: a TipsController chooses its list when it is constructed, from the key prefix, the
 * stored trophies and the mode. Preferences therefore have to be set before the controller is
 * made.
 */
using Engine.Ui;
using Game.Account.Modes;
using Game.Platform.Preferences;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Widgets;

public sealed class ProgressTests : ScreenTest
{
    [Fact]
    public void A_bar_tells_when_there_is_enough()
    {
        var bar = Make<TokenProgressBarView>();
        bar.SetProgressBar(3, 9, 10);
        Assert.Equal((0.9f, false, false, "9/10"), (bar.Fill, bar.IsFull, bar.HasArrow, bar.Label));

        var told = 0;
        // Starts again at 9 of 10, and the 2 gained tokens take it to 11. The fill stops at 1
        // while the label goes on to 11/10, and the callback may come just once in the 60 frames.
        bar.Setup(9, 10, onFinish: () => told++);
        bar.GainedTokens = 2;
        bar.UpgradingAnimationFinished();
        Frames(60);
        Assert.Equal((1f, true, "11/10", 1), (bar.Fill, bar.IsFull, bar.Label, told));
    }

    /// <summary>
    /// Four steps have five marks, at 0, 0.25, 0.5, 0.75 and 1, and each digit is the state of one.
    /// With 0.49 and 0.8, the first two marks are within the value (0), the next two within the
    /// higher limit (1) and the last beyond both (2). A value of 0 reaches not even the first mark.
    /// The bar keeps 0.025 away from a mark: 0.5 is drawn past it at 0.525, and 0.49 before it at
    /// 0.465.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "22222", 0)]
    [InlineData(0.5f, 0.5f, "00022", 0.525f)]
    [InlineData(0.49f, 0.8f, "00112", 0.465f)]
    public void The_bar_of_an_event_keeps_off_the_marks(float value, float most, string states, float shown)
    {
        var strip = Make<LiveOpsEventProgressionPanelProgressBar>();
        strip.Setup(4, value, most);
        Assert.Equal(states, string.Concat(strip.Quads.Select(static quad => (int)quad.State)));
        Assert.Equal(shown, strip.GetComponentInChildren<MasteryProgressBar>()!.Value, 0.0001f);
    }

    [Fact]
    public void A_prize_is_large_for_a_while_and_never_where_it_may_not_be()
    {
        var strip = Make<SimpleTrophyRoadView>();
        strip.Setup(5, 0.4f, 0.4f);
        strip.SetPrize(hasPrize: true, 2, null, canUseLargeVersion: true);
        var prize = strip.GetComponentInChildren<PrizeView>()!;
        // The large version is still there after 280 frames and gone after 340. The two alphas
        // belong to the prize's canvas groups and have to swap completely, so neither may be left
        // half faded.
        Frames(280);
        Assert.Equal((true, "1 0"), (prize.IsLarge, Alphas()));
        Frames(60);
        Assert.Equal((false, "0 1"), (prize.IsLarge, Alphas()));
        // Position 6 on a strip set up with 5 stays small at once, although the large version is
        // allowed.
        strip.SetPrize(hasPrize: true, 6, null, canUseLargeVersion: true);
        Assert.False(prize.IsLarge);

        string Alphas() => string.Join(' ', prize.GetComponentsInChildren<CanvasGroup>().Select(static group => group.Alpha));
    }

    /// <summary>
    /// Steps are counted from the first one, so 3 of 5 is (3 - 1) / (5 - 1) = 0.5, and padding on
    /// the right shortens that. More steps than there are still give 1, and a single step gives 0
    /// instead of a division by zero.
    /// </summary>
    [Theory]
    [InlineData(3, 5, 0, 0.5f)]
    [InlineData(3, 5, 100, 0.4486f)]
    [InlineData(6, 5, 100, 1)]
    [InlineData(1, 1, 0, 0)]
    public void A_bar_of_steps_ends_at_the_last_one_done(int done, int all, float padding, float expected)
    {
        var bar = new QuadProgressBarView { PaddingRight = padding };
        Assert.Equal(expected, bar.GetProgress(done, all), 0.0001f);
    }

    [Fact]
    public void Hints_for_beginners_go_with_the_first_trophies()
    {
        Assert.Contains(new Tip("loading_message_17"), new TipsController("loading_message_").Tips);
        PlayerPreferences.SetMaxTrophies(501);
        var tips = new TipsController("loading_message_");
        Assert.DoesNotContain(new Tip("loading_message_17"), tips.Tips);
        // Fetching as many tips as there are must give each of them once, so none repeats before
        // the list is used up. An unknown prefix yields a tip with an empty key and no exception.
        Assert.Equal(tips.Tips.Count, Enumerable.Range(0, tips.Tips.Count).Select(_ => tips.FetchTip()).Distinct().Count());
        Assert.Equal("", new TipsController("no_such_tip_").FetchTip().Key);
    }

    [Fact]
    public void Nobody_reads_about_the_fire_before_a_deathmatch()
    {
        var aboutFire = new Tip("tip_matchmaking_4");
        Assert.Contains(aboutFire, new TipsController("tip_matchmaking_", mode: GameModeType.Trio).Tips);
        Assert.DoesNotContain(aboutFire, new TipsController("tip_matchmaking_", mode: GameModeType.Deathmatch).Tips);
    }

    [Fact]
    public void Everything_on_show_follows_another_language()
    {
        var (locked, button) = (Make<FeatureLockedView>(), Make<PrimaryButton>());
        (locked.MinLeague, locked.Key, button.Key) = (3, "clan", "try_again");
        // The widgets get their keys once, before the loop, so the second language can only appear
        // if they renew their texts themselves. Two texts in two languages must make four
        // different ones, and an underscore would mean that a raw key is shown.
        var texts = new List<string>();
        foreach (var language in (string[])["en", "zh-CN"])
        {
            Speak(language);
            texts.AddRange([locked.GetComponentInChildren<Text>()!.Value, button.TextComponent.Value]);
        }

        Assert.Equal(4, texts.Distinct().Count());
        Assert.All(texts, static text => Assert.DoesNotContain('_', text));
    }

    [Fact]
    public void The_next_milestone_is_in_its_place_in_the_first_picture()
    {
        var cards = Make<MilestoneCardsContainer>();
        cards.SceneObject.SetParent(RectTransform.Create("Canvas").AddComponent<Canvas>().SceneObject, keepWorldPose: false);
        var rewards = new[] { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 80 } };
        // Milestones 0 to 7 are collected, 8 is ready and 9 to 13 are locked, so the current one
        // lies in the middle of the row, where the list has to scroll to reach it.
        cards.Milestones = [.. Enumerable.Range(0, 14).Select(index => new Milestone(index, index * 10, rewards, index < 8 ? MilestoneCard.RewardState.Collected : index == 8 ? MilestoneCard.RewardState.ReadyToCollect : MilestoneCard.RewardState.Locked))];
        cards.Current = 8;
        Frames(1);
        // Places are taken after one frame and again 30 frames later. Equal lists mean that the
        // cards neither slide nor jump after the first picture. Rounding hides tiny differences,
        // and sorting makes the order of the components irrelevant.
        var first = Places();
        Frames(30);
        Assert.Contains(first, static card => card.Index == 8);
        Assert.Equal(first, Places());

        (int Index, float Place)[] Places() => [.. cards.GetComponentsInChildren<MilestoneCard>().Where(static card => card.IsActiveAndEnabled).Select(static card => (card.Index, MathF.Round(card.RectTransform.Position.X))).Order()];
    }
}
