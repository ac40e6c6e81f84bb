/*
 * Shows letters with presents in a list and news from web pages, with a tab for each kind of mail.
 * Present decides which tabs are visible, subscribes to the web view and opens the first tab
 * through Open, which leads to LoadPage. FindPage decides whether a tab has a page at all, and the
 * tabs, the loading and the links all rely on it. Messages from a page arrive in Answer. Claims
 * from there and from the list of letters both run through ClaimRewards and Fetch, which share
 * IsClaiming. Dismiss ends the interaction and clears the session flag that Present has set.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.LiveOps.Inbox;
using Game.LiveOps.Popups;
using Game.Metagame.Inbox;
using Game.Metagame.Rewards;
using Game.Platform.Assets;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.BattlePass;
using Game.Screens.Home;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Pages;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.Inbox;

/// <summary>The player's inbox: letters with presents, and news about the game.</summary>
[Screen, ShowsWallet, Measured(Segment = "InboxView")]
public sealed partial class InboxViewController : MenuController<InboxView>
{
    /// <summary>
    /// Answer reports everything behind this marker in a media address as the button's name, so a
    /// page has to put the name last.
    /// </summary>
    private const string ButtonName = "buttonName=";

    [Dependency] private partial AccountMailbox Letters { get; }
    [Dependency] private partial IMailbox? Mailbox { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }
    [Dependency] private static partial Screens Screens { get; }
    [Dependency] private static partial Menus Menus { get; }

    /// <summary>The tab to open first.</summary>
    public MailCategory First { get; set; } = MailCategory.News;

    [Bind]
    public TabBar<MailCategory> Tabs { get; } = new(
        new(MailCategory.News, "inbox_news", "paw"), new(MailCategory.Personal, "inbox_personal", "mail"),
        new(MailCategory.Community, "inbox_community", "friends"), new(MailCategory.Videos, "inbox_videos", "play"));

    /// <summary>
    /// Built anew on each read, in the order of the claims.
    /// </summary>
    [Bind] public IReadOnlyList<Mail> Mails => [.. Letters.Claims.Select(static claim => new Mail(claim))];

    /// <summary>Whether there are tabs for the community and its videos. One publisher has them.</summary>
    private bool HasCommunity { get => field || Publisher.IsDuokuChannel; set; }

    /// <summary>
    /// The news page stands for web pages in general: without it, IsOffered hides all tabs except
    /// the personal one, and Present opens that.
    /// </summary>
    private bool HasPages => FindPage(MailCategory.News) != null;
    [Bind] public bool IsPersonal => Tabs.Selected == MailCategory.Personal;
    /// <summary>
    /// True while Fetch waits for the server. ClaimRewards ignores further claims until then.
    /// </summary>
    [Bind] public partial bool IsClaiming { get; private set; }

    /// <summary>Whether the page could not be loaded.</summary>
    [Bind] public partial bool HasFailed { get; private set; }

    private WebView Page => ViewInstance.Page;

    /// <summary>Opens the inbox. Afterwards the player may be asked to rate the game.</summary>
    public static async Task Visit(MailCategory first = MailCategory.News)
    {
        // First is passed in the setup callback, because Present reads it both to choose the
        // visible tabs and to open one.
        await Screens.Open<InboxViewController>(setup: inbox => inbox.First = first);
        // The question appears only if the player is at home and the root menu has a page, whose
        // name goes with it.
        if (Menus is { IsAtHome: true, Root.Page: { } home })
            HomeNotice.AskForRating(home.ScreenName);
    }

    protected override void Present()
    {
        base.Present();
        Session.IsInInbox = true;
        // The events sent from here on carry the interaction's ID, so it has to start before Open
        // sends the first of them.
        Analytics.StartInteraction();
        this.ReportShow();
        foreach (var tab in Tabs)
        {
            // Has to be set before ShowVideos and the choice of the first tab below, as both read
            // it.
            tab.IsVisible = IsOffered(tab.Type);
            tab.News = Mailbox?.CountUnread(tab.Type) ?? 0;
        }

        // Not awaited, so that the inbox opens at once. The tab for videos may appear a little
        // later.
        ShowVideos().Forget();

        // What has come out in the meantime is on the page as well, and counts as read with it.
        Mailbox?.Load();

        // Subscribed before the first Open, so that the outcome of the first page load is noticed
        // as well.
        Tabs.TabChanged += Open;
        Page.OnMessageReceived += Answer;
        Page.OnPageLoad += NotePage;
        Page.OnPageLoadFail += NoteFailure;
        // A link to a hidden tab ends at the letters. For example, Community without HasCommunity
        // opens Personal.
        Open(HasPages && Tabs[First].IsVisible ? First : MailCategory.Personal);
    }

    protected override void Dismiss()
    {
        Tabs.TabChanged -= Open;
        Page.Close();
        // Reported while the interaction still runs, as it was started before ReportShow.
        this.ReportExit();
        Analytics.StopInteraction();
        Session.IsInInbox = false;
        base.Dismiss();
    }

    /// <summary>
    /// Steps back through the history of the web page first. The base class gets the button only
    /// when no step is left.
    /// </summary>
    protected override void OnBackPressed()
    {
        if (Page.CanGoBack)
            Page.GoBack();
        else
            base.OnBackPressed();
    }

    /// <summary>Whether a tab is visible from the start.</summary>
    private bool IsOffered(MailCategory category) => category switch
    {
        MailCategory.Personal => true,
        MailCategory.News => HasPages,
        MailCategory.Community => HasPages && HasCommunity,
        _ => HasPages && HasCommunity && First == category,
    };

    /// <summary>Shows the tab for videos if the operator has any. A link to that tab opens it without waiting for the answer.</summary>
    private async Task ShowVideos()
    {
        // If First is Videos, IsOffered has already made the tab visible, and the request is
        // skipped. Otherwise the tab stays hidden until the answer is true.
        if (HasCommunity && !Tabs[MailCategory.Videos].IsVisible && FindPage(MailCategory.Videos) is { } page)
            Tabs[MailCategory.Videos].IsVisible = await page.HasPage();
    }

    /// <summary>
    /// Runs for the first tab and for each change of tab. The unread number disappears at once,
    /// while the mailbox is told only when the page has loaded, in NotePage.
    /// </summary>
    private void Open(MailCategory category)
    {
        Tabs.Selected = category;
        Tabs[category].News = 0;
        Analytics.Send(new TabSeen($"Inbox{category}", Analytics.InteractionId));
        LoadPage();
    }

    /// <summary>
    /// Also callable from the view. The old page is closed in any case, so the personal tab, or a
    /// tab without a page, leaves the web view closed and counts as no failure.
    /// </summary>
    [Handler]
    private void LoadPage()
    {
        HasFailed = false;
        Page.Close();
        if (!IsPersonal && FindPage(Tabs.Selected) is { } page)
            Page.Load(page.GetMainHtmlUri(), page.GetParams());
    }

    /// <summary>
    /// An empty address counts as no page, just like a missing mailbox, so callers need to check
    /// only for null.
    /// </summary>
    private Mailbox? FindPage(MailCategory category) => Mailbox?.GetPages(category) is { } page && page.GetMainHtmlUri().Length > 0 ? page : null;

    private void NotePage(string address)
    {
        HasFailed = false;
        // Marks the tab that is selected at this moment, whatever the address. Pages opened from
        // links within the tab lead here too.
        Mailbox?.Read(Tabs.Selected);
    }

    /// <summary>
    /// Stays set until LoadPage starts again or a page has loaded.
    /// </summary>
    private void NoteFailure(string address) => HasFailed = true;

    /// <summary>
    /// Pages talk to the game through links with schemes of their own. The last case accepts any
    /// other scheme, so it has to stay behind the named ones.
    /// </summary>
    private void Answer(WebViewMessage message)
    {
        switch (message.Scheme)
        {
            case "yarvo-claim":
                // The ID is escaped in the link, but the server call needs it in plain form.
                ClaimRewards(Uri.UnescapeDataString(message.Path)).Forget();
                break;
            case "yarvo-media":
                // Cuts off the scheme and the three characters "://" behind it: 11 + 3 = 14
                // characters for "yarvo-media". What remains is the address to open.
                var address = message.Address[(message.Scheme.Length + 3)..];
                // An address that ends in "buttonName=forum" reports "forum". Without the marker
                // the index is -1, and the name is reported as empty.
                var name = address.IndexOf(ButtonName, StringComparison.Ordinal);
                Analytics.Send(new SocialClicked(ScreenName, name < 0 ? "" : address[(name + ButtonName.Length)..], Analytics.InteractionId));
                WebPage.Open(address);
                break;
            case "yarvo-back":
                Page.GoBack();
                break;
            // Follows a link within the news by appending its path to the tab's main address.
            // While a page is loading, or if the tab has none, the message is dropped.
            case var _ when Page.Page is { IsLoading: false } && FindPage(Tabs.Selected) is { } page:
                Analytics.Send(new NewsOpened(ScreenName, message.Path, Analytics.InteractionId));
                Page.Load($"{page.GetMainHtmlUri()}/{message.Path}", page.GetParams());
                break;
        }
    }

    [Handler] private void Claim(Mail mail) => ClaimRewards(mail.Claim.ClaimId).Forget();

    private async Task ClaimRewards(string claimId)
    {
        // Pictures of the rewards may still be missing.
        if (Downloads is { HasAssetsToDownload: true })
        {
            // Returns before anything is claimed, so the letter keeps its present for a later try.
            await Screens.Tell("notice", "notice_asset_bundles_message_general", title: "notice_asset_bundles_title");
            return;
        }

        // Fetch sets the flag before its first await, so a second tap during a claim ends here.
        if (IsClaiming)
            return;

        // Claims share the event of opened news. The prefix tells them apart, as in "ClaimID - 3".
        Analytics.Send(new NewsOpened(ScreenName, $"ClaimID - {claimId}", Analytics.InteractionId));
        // IsClaiming is false again by the time the rewards are presented, because Fetch resets it
        // before it returns.
        if (await Fetch(claimId) is { } collected)
            await Presentation.Show(collected, "mailbox_reward");
    }

    /// <returns>None if there is no reward; the player has been told why.</returns>
    private async Task<CollectedRewards?> Fetch(string claimId)
    {
        IsClaiming = true;
        try
        {
            // No answer and an answer without rewards are treated alike: the player reads that the
            // present has been claimed already.
            if (await Letters.Claim(claimId) is { Rewards.Count: > 0 } collected)
                return collected;

            Wireframe.ShowMessage("claim_reward_already_claimed", ToastMessageType.Warning);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // Covers refused requests and cancelled ones. Other exceptions leave the method, after
            // the flag has been reset.
            Wireframe.ShowMessage("claim_reward_failed", ToastMessageType.Error);
        }
        finally
        {
            // Reset on every way out, or one failed claim would block all later ones in this
            // inbox.
            IsClaiming = false;
        }

        return null;
    }

    /// <summary>
    /// ScreenName holds the tab here, such as "InboxNews", and not the name of the screen.
    /// </summary>
    [AnalyticsEvent("Interface_ScreenShowTab", HasCapitalKeys = true)]
    private sealed record TabSeen(string ScreenName, [property: AnalyticsKey("interactionId")] string InteractionId);

    [AnalyticsEvent("Interface_SocialClick", HasCapitalKeys = true)]
    private sealed record SocialClicked(string ScreenName, string ButtonName, [property: AnalyticsKey("interactionId")] string InteractionId);

    /// <summary>
    /// NewsId is the path of a link in the news, or a claim's ID with its prefix.
    /// </summary>
    [AnalyticsEvent("Interface_OpenNews", HasCapitalKeys = true)]
    private sealed record NewsOpened(string ScreenName, string NewsId, [property: AnalyticsKey("interactionId")] string InteractionId);

    [Sample]
    private static IMailbox SampleNews()
    {
        Runtime.Current.Set(new MailboxData { Config = { ProductionUrl = "https://localhost:1" } });
        return new MailboxWrapper();
    }

    /// <summary>A sample without a server, so that letters cannot be claimed.</summary>
    [Sample] private static Action<InboxViewController> SampleLetters() => static inbox => (inbox.First, inbox.HasCommunity) = (MailCategory.Personal, true);

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        // Times are relative to now, so the letters keep their ages: 2 minutes, 25 hours and 50
        // hours.
        var now = Runtime.Current.Get<SafeClock>().Now();
        Runtime.Current.Get<AccountMailbox>().Take(new GetClaimsAnswer
        {
            Claims =
            {
                new MailboxClaim { ClaimId = "1", Message = "mail_code", CreatedAt = new Timestamp { Seconds = now - 120 }, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 50 }, new Reward { Category = RewardCategory.Chest, Type = "chest_2", Amount = 1 } } },
                new MailboxClaim { ClaimId = "2", Message = "mail_present", CreatedAt = new Timestamp { Seconds = now - 90_000 }, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 300 } } },
                new MailboxClaim { ClaimId = "3", Message = "mail_battle_pass", CreatedAt = new Timestamp { Seconds = now - 180_000 }, Rewards = { BattlePassSamples.ListEverything() } },
            },
        });
    }
}

public sealed partial class InboxView : MenuView
{
    [Part] public WebView Page { get; private set; } = null!;
}

/// <summary>A letter with a present.</summary>
public sealed partial class Mail(MailboxClaim claim)
{
    /// <summary>
    /// Up to 4 rewards stay in one row, and 5 set HasMany. Beyond 12 the rest is only counted: 15
    /// rewards give 12 pictures and "+3".
    /// </summary>
    private const int MostInOneRow = 4;
    private const int MostInTwoRows = 12;

    [Dependency] private static partial SafeClock Clock { get; }

    public MailboxClaim Claim => claim;

    /// <summary>The rewards that fit beside the button, or the gold and gems that the player gets in place of what they have already.</summary>
    [Bind] public IReadOnlyList<Reward> Rewards => [.. claim.Rewards.Take(MostInTwoRows).Select(RewardPictures.Foresee)];

    /// <summary>The number of further rewards, such as "+10".</summary>
    [Bind] public string More => claim.Rewards.Count > MostInTwoRows ? $"+{claim.Rewards.Count - MostInTwoRows}" : "";

    /// <summary>Whether the rewards need two rows of small pictures.</summary>
    [Bind] public bool HasMany => Rewards.Count > MostInOneRow;

    /// <summary>The text of the letter. Servers send either plain text or the key of one of the game's texts.</summary>
    [Bind] public string Message => Localize(claim.Message);

    /// <summary>
    /// At least 60 seconds, so a letter that has just arrived, or whose time is ahead of the game's
    /// clock, counts as one minute old.
    /// </summary>
    [Bind] public string Age => Localize("mail_age", TimeTexts.AgeFromSeconds(Math.Max(60, Clock.Now() - claim.CreatedAt.Seconds)));
}
