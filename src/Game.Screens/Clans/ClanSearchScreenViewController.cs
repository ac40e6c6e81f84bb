/*
 * Shows a list of clans that comes from one of two sources: the cached suggestions while Found is
 * null, or else the results of a search by name. Both kinds of request go through Ask, which
 * numbers them so that only the latest may change the list or end the loading state. Filters are
 * applied locally in Rows. Meanwhile a reaction watches the player's membership, and Follow leaves
 * for the clan screen once the player has joined one.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>Lets players without a clan, or in search of another one, find clans: first suggestions, then the results of a search.</summary>
/// <remarks>A player who joins a clan here is led to it.</remarks>
[Screen, ShowsWallet, Measured(Segment = "ClanSearchScreenView")]
public sealed partial class ClanSearchScreenViewController : MenuController<ClanSearchScreenView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial IClans Clans { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    private Reaction<bool>? _membership;
    /// <summary>
    /// The membership as Follow last saw it, which lets it tell joining from leaving.
    /// </summary>
    private bool _hadClan;
    /// <summary>
    /// The number of the latest request. Ask compares its own number with it after waiting.
    /// </summary>
    private int _searches;

    /// <summary>Whether the search is open. Before it, the screen explains the use of clans.</summary>
    [Bind] public partial bool IsSearching { get; set; }

    [Bind, TextKey] public string TitleKey => IsSearching ? "clan_search_tab" : "clans_tab";

    [Bind] public partial string Query { get; set; } = "";

    /// <summary>Whether a request is unanswered.</summary>
    [Bind] public partial bool IsLoading { get; private set; }

    [Bind] public partial IReadOnlyList<string> Languages { get; private set; } = [LocalizationManager.SelectedLanguage];
    [Bind] public partial PrivacyFilter Privacy { get; private set; }

    /// <summary>The results of a search; none while suggestions are shown.</summary>
    [Bind] public partial IReadOnlyList<ClanSearchResult>? Found { get; private set; }

    /// <summary>Whether the filters apply. A search by name shows all results until the player changes a filter.</summary>
    [Bind] public partial bool IsFiltered { get; private set; } = true;

    [Bind] public string LanguageText => string.Join(", ", Languages.Select(LocalizationPreferences.GetLanguageName));
    [Bind] public string PrivacyText => Localize(Privacy.NameKey);

    /// <summary>
    /// With filters on, a clan must fit both the languages and the privacy: one with "zh-CN" is
    /// left out while only "en" is chosen, even if its privacy fits.
    /// </summary>
    [Bind]
    public IReadOnlyList<ClanSearchRow> Rows =>
    [
        .. from clan in Found ?? Caches.ClanCache.RecommendedClans
           where !IsFiltered || (Languages.Contains(clan.Language) && Privacy.Fits(clan.AutoApprove))
           select new ClanSearchRow(clan),
    ];

    /// <summary>
    /// Stays false during a request, so that an empty list is not reported as a result before the
    /// answer is there.
    /// </summary>
    [Bind] public bool HasNoResult => !IsLocked && !IsLoading && Rows.Count == 0;

    /// <summary>
    /// A player who already has a clan is not locked out, whatever the league or trophies.
    /// </summary>
    [Bind] public bool IsLocked => !Caches.ClanCache.HasClan && (Caches.PlayerCache.League < Config.MinLeagueToJoinClan || !Caches.UnlockedFeaturesCache.IsFeatureEnabled(Config.FeatureUnlocked));

    [Bind]
    public string LockReason
    {
        get
        {
            // Called only for the required trophies; the returned flag is not used here.
            Caches.UnlockedFeaturesCache.IsFeatureEnabled(Config.FeatureUnlocked, out var trophies);
            var isOldEnough = Caches.PlayerCache.League >= Config.MinLeagueToJoinClan;
            // The order of the cases matters. With the league reached and 300 trophies required, a
            // season maximum of 300 gives the hint to unlock clans on the trophy road, and 250
            // gives the trophy requirement. With the league too low, the trophy requirement
            // appears only if the test feature is on; otherwise the league is named.
            return isOldEnough && Caches.PlayerCache.SeasonMaxTrophies >= trophies ? Localize("trophy_road_unlock_clans")
                : isOldEnough || Caches.Account.IsAbTestFeatureOn("trophy_road_revamp") ? Localize("game_mode_requirement_trophies", trophies)
                : Localize("feature_league_locked", Config.MinLeagueToJoinClan, Localize("clans_tab"));
        }
    }

    [Bind] public bool CanCreate => Caches.PlayerCache.League >= Config.MinLeagueToCreateClan;
    [Bind] public bool HasNoClan => !Caches.ClanCache.HasClan;
    [Bind] public PrimaryButtonType CreateType => CanCreate ? PrimaryButtonType.Blue : PrimaryButtonType.DisabledBlue;

    private MetagameClanConfig Config => Caches.Account.Config.ClanConfig;

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        this.ReportShow(mode: IsSearching ? "SEARCH" : "LANDING");
        // Set before the reaction exists, so that a first call of Follow with an unchanged
        // membership does not count as joining.
        _hadClan = Caches.ClanCache.HasClan;
        _membership = new Reaction<bool>(null, () => Caches.ClanCache.HasClan, Follow);
        if (!IsLocked)
            Recommend().Forget();
    }

    protected override void Dismiss()
    {
        _membership?.Dispose();
        base.Dismiss();
    }

    /// <summary>Leads to the clan after the player has founded or joined one, here or by an application that was just accepted.</summary>
    private void Follow(bool hasClan)
    {
        var hasJoined = hasClan && !_hadClan;
        // Stored before the return below, so that leaving a clan is remembered too. A player who
        // leaves one clan and then joins another goes from true to false to true, and the last
        // step counts as joining.
        _hadClan = hasClan;
        if (!hasJoined)
            return;

        // A player who is in the shop meanwhile stays there.
        Close();
        if (!IsPresent)
            Screens.Open<ClanScreenViewController>().Forget();
    }

    [Handler] private void GoToSearch() => IsSearching = true;

    /// <summary>
    /// A blank query asks for suggestions instead of searching for an empty name.
    /// </summary>
    [Handler] private void Search() => (string.IsNullOrWhiteSpace(Query) ? Recommend() : SearchByName(Query)).Forget();

    partial void OnQueryChanged()
    {
        if (string.IsNullOrWhiteSpace(Query))
            ShowRecommended();
    }

    private async Task Recommend()
    {
        ShowRecommended();
        // The answer needs no handling here, because Rows reads the suggestions from the cache. A
        // failure shows no message, and the cached suggestions stay in the list.
        await Ask(() => Client.GetSuggestedClansList(Languages), static _ => { });
    }

    /// <summary>
    /// Null makes Rows fall back to the suggestions. The filters go on again, because a search by
    /// name switches them off.
    /// </summary>
    private void ShowRecommended() => (Found, IsFiltered) = (null, true);

    private async Task SearchByName(string name)
    {
        // Sent before the request, so searches that fail are reported too.
        Analytics.Send(new SearchClan(
            ScreenName, ScreenId, OriginalLocation, "Metagame", new WalletParameters(Caches), new StatusParameters(Caches), "Interface", Analytics.InteractionId, name, string.Join(',', Languages), Privacy.ToString()));
        // Both values change together, so the results of a name search are not cut down by filters
        // left from the suggestions.
        var isAnswered = await Ask(async () => (await Clans.SearchClans(new DefaultArgs { Parameter = name })).Clans, found => (Found, IsFiltered) = (found, false));
        if (isAnswered)
            return;

        Wireframe.ShowMessage("clan_search_error", ToastMessageType.Error);
        ShowRecommended();
    }

    /// <summary>Sends a request, and ignores its answer if a later request was sent meanwhile.</summary>
    /// <returns>False if the latest request has failed.</returns>
    private async Task<bool> Ask(Func<Task<IReadOnlyList<ClanSearchResult>>> ask, Action<IReadOnlyList<ClanSearchResult>> show)
    {
        // If request 2 starts while request 1 is waiting, the answer to 1 finds 1 against 2 and is
        // dropped, while the answer to 2 is shown.
        var search = ++_searches;
        IsLoading = true;
        try
        {
            var found = await ask();
            if (search == _searches)
                show(found);

            return true;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The failure of an outdated request counts as answered, so the caller shows no error
            // and does not replace the list that the later request is about to fill.
            return search != _searches;
        }
        finally
        {
            // The latest request sets this to false. An older one leaves it as it is, so loading
            // goes on until the latest has ended.
            IsLoading &= search != _searches;
        }
    }

    [Handler] private void ChooseLanguages() => AskForLanguages().Forget();

    private async Task AskForLanguages()
    {
        this.ReportClick("LanguageOptionsPopupButton");
        // Compared as sets, so the same languages in another order cause no new request.
        if (await Present<ClanLanguageFilterPopupViewController>(Languages) is not { Chosen: var chosen } || chosen.ToHashSet().SetEquals(Languages))
            return;

        Languages = chosen;
        // Suggestions are requested by language, so the cached ones may not cover the new choice.
        Search();
    }

    [Handler] private void ChoosePrivacy() => AskForPrivacy().Forget();

    private async Task AskForPrivacy()
    {
        this.ReportClick("PrivacyOptionsPopupButton");
        // Needs no request, since Rows checks the privacy locally. Confirming the same filter
        // still has an effect after a search by name: it switches the filters on.
        if (await Present<ClanPrivacyFilterPopupViewController>(Privacy) is { } popup)
            (Privacy, IsFiltered) = (popup.Chosen, true);
    }

    [Handler] private void Meet(ClanSearchRow row) => Present<ClanInfoPopupViewController>(new ClanVisit(row.Id, HasActions: true)).Forget();

    /// <summary>Reports that the player has joined a clan without an application.</summary>
    [Handler] private void ReportEntry() => this.ReportClick("JoinClanFromListResultButton");

    [Handler]
    private void Create()
    {
        // The button also reacts while it looks disabled, in order to tell the player which league
        // is needed.
        if (CanCreate)
            Present<ClanCreationViewController>(ClanForm.New).Forget();
        else
            Wireframe.ShowLocalizedMessage(Localize("clan_creation_blocked", Config.MinLeagueToCreateClan), ToastMessageType.ForbiddenAction);
    }

    [Sample] private static void Sample(PlayerAccount account) => ClanLifeSamples.Look(account);

    [AnalyticsEvent("SearchClan", HasCapitalKeys = true)]
    private sealed record SearchClan(
        string ScreenName, string ScreenId, string OriginalLocation, string ScreenKind, WalletParameters Wallet, StatusParameters Status, string Flow, string InteractionId, string SearchedString, string Languages,
        string PrivacyFilter);
}

/// <summary>A clan in the list.</summary>
public sealed partial record ClanSearchRow(ClanSearchResult Clan)
{
    /// <summary>
    /// Needed only for the capacity that Members shows after the count; the other values come from
    /// the search result itself.
    /// </summary>
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public string Id => Clan.Id;
    [Bind] public string Name => Clan.Name;
    [Bind] public ClanBadge? Badge => Clan.Badge;
    [Bind] public int Score => Clan.Score;
    [Bind] public int MemberCount => Clan.MemberCount;
    [Bind] public int RequiredScore => Clan.RequiredScore;
    [Bind] public bool AutoApproves => Clan.AutoApprove;
    /// <summary>The number of members. A newly founded clan has none until its founder is added.</summary>
    [Bind] public string Members => Clan.MemberCount == 0 ? Localize("clan_without_members") : $"{Clan.MemberCount}/{Caches.Account.Config.ClanConfig.ClanCapacity}";
}
