/*
 * Checks the collection album, the rewards for full chapters and the ceremonies in which packs are
 * opened. Furnish puts the sample album into the account, and Complete also makes a chapter's
 * reward claimable; both return the account to pass to Open. Claims go through the private Answer,
 * which notes them in _claims, while the class listens to analytics itself and fills _told. Clicks
 * start animations, so a Wait has to pass before a page or popup can be checked.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Collections;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Collections;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Collections;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.Tests.Collections;

public sealed class AlbumTests : ScreenTest, IAnalyticsLogger
{
    private const int Forest = 1;

    /// <summary>
    /// Filled before the answer is made, so refused claims count as well.
    /// </summary>
    private readonly List<CollectMilestoneRewardArgs> _claims = [];
    private readonly List<IReadOnlyDictionary<string, string>> _told = [];

    /// <summary>
    /// Looked up anew on each use: when one album ends and the next begins, this returns the next
    /// one.
    /// </summary>
    private Album Album => CollectionRules.FindActive(Account)!;

    [Fact]
    public void Pages_turn_one_at_a_time_and_what_is_new_on_them_is_known_then()
    {
        var screen = Open<LiveOpsCollectionsViewController>(Furnish());
        See("All Over The Island", "Chapter 04");
        Mark(2).Click();
        // Comes while the page is still turning to chapter 2 and is ignored, so chapter 2 is the
        // one open a second later. Page 0 is the album's front page, and chapters follow by
        // number.
        Mark(4).Click();
        Wait(1);
        See("Chapter 02", "By the river", "15");
        Assert.Equal([false, false, true, false, false], screen.Marks.Select(static mark => mark.IsOpen));
        Assert.Empty(PlayerPreferences.GetCollectionAlbumNews());

        Mark(Forest).Click();
        Wait(1);
        See("Chapter 01", "Four pairs of eyes, and not one twig has cracked.");
        Mark(0).Click();
        Wait(1);
        See("All Over The Island");
    }

    [Fact]
    public void A_full_chapter_celebrates_and_pays_once_when_its_page_is_opened()
    {
        Open<LiveOpsCollectionsViewController>(Complete(Forest));
        Answer(static _ => new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 40 } } });
        Wait(1);
        // Opening the album claims nothing yet; the chapter's own page has to be opened.
        Assert.Empty(_claims);
        var gems = Account.Wallet.Gems;
        // Two taps in a row must still lead to one celebration, one claim and 40 gems.
        TapTwice(Mark(Forest));
        Wait(1);
        On<LiveOpsCollectionsCelebrationViewController>();
        See("Chapter 01 is complete!");
        Wait(1);
        GoBack();
        Wait(2);
        On<LiveOpsCollectionsViewController>();
        Assert.Equal((Album.Id, MilestoneType.Chapter, Forest), _claims.Select(static claim => (claim.AlbumId, claim.MilestoneType, claim.Index)).Single());
        Assert.Equal(gems + 40, Account.Wallet.Gems);

        // Turning away and back again finds the reward claimed: no celebration covers the album
        // and no second claim is sent.
        Mark(2).Click();
        Wait(1);
        Mark(Forest).Click();
        Wait(2);
        On<LiveOpsCollectionsViewController>();
        Assert.Single(_claims);
    }

    [Fact]
    public void What_is_not_paid_can_be_fetched_when_the_album_is_opened_again()
    {
        Complete(Forest);
        Answer(static _ => throw new RequestException(QuenzaCodes.PreconditionFailed));
        // Complete stays outside the loop, so the second visit meets the state that the first
        // refusal left. Each visit adds exactly one claim: returning to the page within a visit
        // doesn't ask again, opening the album anew does.
        for (var visit = 1; visit < 3; visit++)
        {
            Open<LiveOpsCollectionsViewController>(Account);
            Mark(Forest).Click();
            Wait(2);
            GoBack();
            Wait(1);
            On<GenericPopupViewController>();
            See("The chapter's reward didn't arrive. Please try again.");
            GoBack();
            Mark(2).Click();
            Wait(1);
            Mark(Forest).Click();
            Wait(1);
            On<LiveOpsCollectionsViewController>();
            Assert.Equal(visit, _claims.Count);
        }
    }

    [Fact]
    public void The_next_album_takes_the_place_of_one_that_ends_while_somebody_looks_at_it()
    {
        Open<LiveOpsCollectionsViewController>(Furnish());
        // A copy under another id that is still running when the first album ends. The loop below
        // takes out every card, hence the "0/48" at the end.
        var next = new Album(Album) { Id = 2, Scheduling = new Scheduling { StartDate = new Timestamp { Seconds = Now + 1000 }, EndDate = new Timestamp { Seconds = Now + 5_000_000 } } };
        foreach (var card in next.Chapters.SelectMany(static chapter => chapter.Sets).SelectMany(static set => set.PlayerCards))
            card.Stuck = false;

        Answer("metagame.collectionsHandler.getPlayerAlbums", _ => new GetPlayerAlbumsAnswer { Albums = { next } });
        Mark(2).Click();
        Wait(1);
        See("Chapter 02");
        // Computed from the clock as it stands now, since the waiting above has already used up
        // part of the time.
        Wait(Album.Scheduling.EndDate.Seconds - Now);
        Assert.True(Comes(() => Texts.Contains("This album is over.")));
        Wait(2);
        See("All Over The Island", "0/48");
        Assert.Equal(2, Album.Id);
    }

    [Fact]
    public void Cards_of_a_pack_are_turned_over_five_at_a_time_and_tell_where_they_belong()
    {
        // Seven things come out of the two packs: five cards, and gold in place of two more. At
        // five to a page, that makes pages of five and two.
        var content = MetagameLiveOpsPackRewardContent.Group([new Reward { Category = RewardCategory.Pack, Type = "3", Amount = 2, Rarity = 3 }, .. Enumerable.Range(1, 5).Select(Card), Gold(13), Gold(14)]).Single();
        var ceremony = Open<ChestCeremonyLiveOpsPackViewController>(Furnish(), content);
        See("New Packs", "x2");
        var pages = new List<string>();
        // Ends when the ceremony has closed itself; 600 steps of 0.05 seconds stop it after 30
        // seconds if it never does.
        for (var i = 0; i < 600 && ceremony.ViewSceneObject.Exists(); i++)
        {
            var page = string.Join(' ', ceremony.Cards.Select(static card => card.IsNew ? $"{card.Card!.Name}" : $"+{card.Given!.Amount}"));
            // A page stays up for several clicks, so it is noted only when it differs from the
            // last one.
            if (page.Length > 0 && pages.LastOrDefault() != page)
                pages.Add(page);

            Find<Button>("screen").Click();
            Wait(0.05);
        }

        Assert.Equal(["Owl Eagle Blue macaw Koala Fox", "+30 +30"], pages);
        Assert.False(ceremony.ViewSceneObject.Exists());
        var owl = new PackCard(Card(1));
        Assert.Equal(("Up in the canopy", true), (owl.Place, owl.Places[0].IsHere));
    }

    [Fact]
    public void Cards_are_not_seen_before_they_are_dealt()
    {
        var content = MetagameLiveOpsPackRewardContent.Group([new Reward { Category = RewardCategory.Pack, Type = "3", Amount = 2, Rarity = 3 }, .. Enumerable.Range(1, 7).Select(Card)]).Single();
        var ceremony = Open<ChestCeremonyLiveOpsPackViewController>(Furnish(), content);
        var (pages, page) = (0, ceremony.Cards);
        for (var frame = 0; frame < 6000 && pages < 2; frame++)
        {
            Find<Button>("screen").Click();
            Wait(1 / 60.0);
            // A new page is recognised by its new list object. Going on frame by frame, the check
            // below catches the cards in the first frame they exist, when a flash at full size
            // would show.
            if (ReferenceEquals(page, ceremony.Cards))
                continue;

            (pages, page) = (pages + 1, ceremony.Cards);
            var cards = ceremony.ViewSceneObject!.GetComponentsInChildren<PackCardView>().Select(static card => card.Transform.GetChild(0).GetChild(0).LocalScale.X).ToArray();
            Assert.Equal(page.Count, cards.Length);
            Assert.All(cards, static scale => Assert.InRange(scale, 0, 0.02f));
        }

        // Without this, the test would also pass if no page had ever come up and no card had been
        // measured.
        Assert.Equal(2, pages);
    }

    [Fact]
    public void What_is_in_packs_is_told_before_they_open()
    {
        // Must happen before the screen opens, or the event would be missed.
        Runtime.Get<GameAnalytics>().AddLogger(this);
        var pack = new Reward { Category = RewardCategory.Pack, Type = "3", Amount = 2, Rarity = 3 };
        Answer("metagame.collectionsHandler.processPackReward", _ => new RewardList { Rewards = { pack, Card(1), Gold(13), Card(2) } });
        Open<RewardViewController>(Furnish(), new RewardReveal(new CollectedRewards([pack], RewardsDelta.None), "test"));
        Wait(1);
        // Cards come first and currency after them, although the server sent the gold between the
        // two cards. The pack itself isn't listed.
        Assert.Equal("card_1|card_2|currency-soft:30", Assert.Single(_told)["3:2"]);
    }

    /// <summary>
    /// Keeps the parameters of one event and ignores the others, so a test can expect a single
    /// entry in _told.
    /// </summary>
    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId == "collections_rewards_sent_to_ceremony")
            _told.Add(parameters);
    }

    [Fact]
    public void Packs_that_wait_for_an_album_are_shown_as_they_are()
    {
        Answer("metagame.collectionsHandler.getPlayerAlbums", static _ => new GetPlayerAlbumsAnswer());
        Answer("metagame.collectionsHandler.processPackReward", static _ => new RewardList());
        // There is no album and the server finds nothing in the pack, so the pack itself has to be
        // shown instead of an empty ceremony.
        Open<RewardViewController>(Account, new RewardReveal(new CollectedRewards([new Reward { Category = RewardCategory.Pack, Type = "1", Amount = 1, Rarity = 1 }], RewardsDelta.None), "test"));
        Wait(1);
        See("Common card pack");
    }

    [Fact]
    public void Who_opens_an_album_for_the_first_time_has_to_read_how_it_fills()
    {
        Furnish();
        PlayerPreferences.FirstTimeOpeningCollections = true;
        Open<LiveOpsCollectionsViewController>(Account);
        On<LiveOpsCollectionsRulesPopupViewController>();
        See("Got it! (3s)");
        // Going back has no effect during the countdown. Later, when the popup is opened with
        // "rules", it closes at once.
        GoBack();
        On<LiveOpsCollectionsRulesPopupViewController>();

        // If the game is closed now, the popup opens again next time.
        Assert.True(PlayerPreferences.FirstTimeOpeningCollections);
        Wait(3);
        Tap("Got it!");
        On<LiveOpsCollectionsViewController>();
        Tap("rules");
        GoBack();
        On<LiveOpsCollectionsViewController>();
    }

    /// <summary>
    /// In seconds, like the timestamps of the albums' schedules.
    /// </summary>
    private long Now => Runtime.Get<MetagameCacheCollection>().Clock.Now();

    private PlayerAccount Furnish()
    {
        CollectionSamples.Furnish(Account);
        return Account;
    }

    /// <summary>An account with a complete chapter whose reward is not claimed yet.</summary>
    private PlayerAccount Complete(int chapter)
    {
        Furnish();
        // Only the claim is undone, so the chapter must already be full in the samples.
        Album.GetChapter(chapter)!.Achievement.Claimed = false;
        return Account;
    }

    private void Answer(Func<CollectMilestoneRewardArgs, RewardList> answer) => Answer("metagame.collectionsHandler.collectMilestoneReward", args =>
    {
        _claims.Add((CollectMilestoneRewardArgs)args);
        return answer((CollectMilestoneRewardArgs)args);
    });

    /// <summary>
    /// The marks have no names of their own, so the button is found by the page its bindings show.
    /// The album has to be the screen on top, and Single fails unless exactly one mark has that
    /// number.
    /// </summary>
    private Button Mark(int number) => On<LiveOpsCollectionsViewController>().ViewSceneObject!.GetComponentsInChildren<Button>().Single(button => button.GetComponentsInChildren<Bindings>().Any(bindings => bindings.Source is AlbumMark mark && mark.Page.Number == number));

    private static Reward Card(int index) => new() { Category = RewardCategory.Card, Rarity = 1, Amount = 1, Metadata = Describe(index) };

    private static Reward Gold(int index) => new() { Category = RewardCategory.Currency, Type = "soft", Amount = 30, Metadata = Describe(index) };

    /// <summary>
    /// The pack id is the Type of the packs used in these tests and ties each reward to them; the
    /// index says which card of the album it is or stands for.
    /// </summary>
    private static RewardMetadata Describe(int index) => new() { Data = { [ProtoRewardExtension.PackIdKey] = "3", [ProtoRewardExtension.CardIndexKey] = $"{index}" } };
}
