/*
 * Collects the properties of a clan and sends them to the server, either to found a clan or to
 * change the player's own. Present fills the form, from the clan cache when editing, and works out
 * the selectable trophy minimums. Save checks the texts and then starts Send, which reports the
 * attempt, has the price covered for a new clan, and makes the request. Success closes the form,
 * while a failure leaves it open with its entries. The badge and the language come from popups of
 * their own, whose result is taken over only if something was chosen.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>The purpose of the form.</summary>
public enum ClanForm
{
    /// <summary>Founds a clan.</summary>
    New,

    /// <summary>Edits the player's own clan, whose name cannot change.</summary>
    Edit,
}

/// <summary>The form for a clan: its name, its badge, and who may join. It stays open until the server has accepted it.</summary>
[Screen]
public sealed partial class ClanCreationViewController : PopupController<ClanCreationPopupView, ClanForm>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial BadgeColors Colors { get; }
    [Dependency] private partial BadgeIcons Emblems { get; }
    [Dependency] private partial CurrencyOffers Offers { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial RandomSource Random { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    [Bind] public partial string Name { get; set; } = "";
    [Bind] public partial string Description { get; set; } = "";
    [Bind] public partial ClanBadge Badge { get; private set; } = new();

    /// <summary>Whether players join without an application.</summary>
    [Bind] public partial bool AutoApproves { get; set; } = true;

    /// <summary>
    /// After Present this is one of the TrophyOptions, because Present adds the current value to
    /// them and Lower and Raise pick from them.
    /// </summary>
    [Bind] public partial int RequiredScore { get; private set; }
    /// <summary>The selectable minimum numbers of trophies for new members, in rising order.</summary>
    [Bind] public partial IReadOnlyList<int> TrophyOptions { get; private set; } = [];

    /// <summary>The clan's language: the player's own until another one is chosen.</summary>
    [Bind] public string Language => ChosenLanguage.Length > 0 ? ChosenLanguage : LocalizationManager.SelectedLanguage;

    /// <summary>Whether a request is unanswered.</summary>
    [Bind] public partial bool IsSaving { get; private set; }

    [Bind] public bool IsNew => Model == ClanForm.New;
    [Bind, TextKey] public string TitleKey => IsNew ? "clans_create" : "clans_edit";
    [Bind] public string LanguageName => LocalizationPreferences.GetLanguageName(Language);
    [Bind] public int LongestDescription => ClanRules.LongestDescription;
    [Bind] public string Characters => $"{Description.Length}/{LongestDescription}";
    [Bind] public int Price => Caches.Account.Config.ClanConfig.ClanCreationPrice;
    [Bind] public bool CanLower => PlaceOfScore > 0;
    /// <summary>
    /// With no options yet, this compares 0 with -1, so neither direction is offered before Present
    /// has run.
    /// </summary>
    [Bind] public bool CanRaise => PlaceOfScore < TrophyOptions.Count - 1;

    /// <summary>
    /// Empty means that nothing has been chosen, and Language then follows the language of the
    /// game.
    /// </summary>
    [Bind] private partial string ChosenLanguage { get; set; } = "";

    /// <summary>
    /// The index of the current minimum, found by counting the smaller options, which relies on
    /// their rising order. With the options 0, 200 and 400, a minimum of 400 has two smaller ones
    /// and so the index 2.
    /// </summary>
    private int PlaceOfScore => TrophyOptions.TakeWhile(option => option < RequiredScore).Count();

    protected override void Present()
    {
        // Must come before Read, which keeps this random badge if the clan in the cache has none.
        Badge = new ClanBadge { LeftColor = Random.Next(Colors.NumberOfColors), RightColor = Random.Next(Colors.NumberOfColors), Icon = Random.Next(Emblems.NumberOfIcons) };
        if (!IsNew)
            Read(Caches.ClanCache);

        // The clan keeps its minimum even if the owner has fewer trophies by now.
        var reachable = Caches.Account.Config.ClanConfig.MinimumTrophiesOptions.Where(option => option <= Caches.PlayerCache.Trophies);
        // RequiredScore must be settled by now. For example, a player with 500 trophies and the
        // configured options 0, 200, 400 and 800 can reach the first three, and a clan minimum of
        // 800 is added back. For a new clan the added value is 0, so the list is never empty, and
        // Distinct removes it if the configuration has it too.
        TrophyOptions = [.. reachable.Append(RequiredScore).Distinct().Order()];
        base.Present();
        this.ReportShow();
    }

    /// <summary>
    /// The limits keep the index inside the list even if a tap arrives at the lowest option. From
    /// 200 in the options 0, 200 and 400, the index goes from 1 to 0.
    /// </summary>
    [Handler] private void Lower() => RequiredScore = TrophyOptions[Math.Max(0, PlaceOfScore - 1)];
    [Handler] private void Raise() => RequiredScore = TrophyOptions[Math.Min(TrophyOptions.Count - 1, PlaceOfScore + 1)];
    [Handler] private void ChooseBadge() => AskForBadge().Forget();
    [Handler] private void ChooseLanguage() => AskForLanguage().Forget();

    [Handler]
    private void Save()
    {
        // The texts are checked before IsSaving, so a tap during a request can still bring up a
        // complaint about them, but it does not send a second request.
        if (!ClanRules.IsProperName(Name))
            Wireframe.ShowMessage("clan_name_invalid", ToastMessageType.Error);
        else if (ClanRules.IsAbusive(Name, Description))
            Wireframe.ShowMessage("clan_words_forbidden", ToastMessageType.Error);
        else if (!IsSaving)
            Send().Forget();
    }

    /// <summary>
    /// Copies the clan's values into the form, so that editing does not touch the cache.
    /// </summary>
    private void Read(MetagameClanCache clan)
    {
        (Name, Description, AutoApproves, RequiredScore) = (clan.ClanName, clan.Description, clan.AutoApprove, clan.RequiredScore);
        (Badge, ChosenLanguage) = (clan.ClanBadge ?? Badge, clan.Language);
    }

    private async Task AskForBadge()
    {
        // Closing the popup without saving leaves Chosen null, and the badge stays as it was.
        if (await Present<ClanBadgeSelectionPopupViewController>(Badge) is { Chosen: { } chosen })
            Badge = chosen;
    }

    private async Task AskForLanguage()
    {
        // The pattern rejects both a null and an empty choice, so a dismissed popup does not reset
        // an earlier one.
        if (await Present<ClanLanguageViewController>(Language) is { Chosen.Length: > 0 } popup)
            ChosenLanguage = popup.Chosen;
    }

    private async Task Send()
    {
        // The values are gathered before the first wait, so later changes in the form do not get
        // into this request. Language is the one in effect, which makes the player's own language
        // part of the clan even if none was chosen.
        var clan = new ClanCreationArgs
        {
            Name = Name.Trim(),
            Description = Description,
            Badge = Badge,
            Language = Language,
            AllowApplication = true,
            AutoApprove = AutoApproves,
            RequiredScore = RequiredScore,
        };
        // Reported before payment and request, so the event stands for an attempt and is also sent
        // if the clan is not created in the end.
        Report(clan);
        // Only founding a clan has a price. If it is not covered, the method ends without a
        // request, and the form stays open.
        if (IsNew && !await Offers.Cover("create_clan", new ShopCurrency(Price)))
            return;

        // The stem of the text keys: founding leads to "clan_creation_success" or
        // "clan_creation_error", editing to "clan_edit_success" or "clan_edit_error".
        var resultKey = IsNew ? "clan_creation" : "clan_edit";
        IsSaving = true;
        try
        {
            await (IsNew ? Client.CreateClan(clan) : Client.UpdateClan(clan));
            Close();
            Wireframe.ShowMessage($"{resultKey}_success", ToastMessageType.Confirmation);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage($"{resultKey}_error", ToastMessageType.Error);
        }
        finally
        {
            // Runs after success, refusal and unexpected exceptions alike, as Save would otherwise
            // send nothing more.
            IsSaving = false;
        }
    }

    private void Report(ClanCreationArgs clan)
    {
        // Most of these arguments are strings, so the compiler would not notice two of them
        // swapped. Their order must match ClanParameters, where the right colour comes before the
        // left.
        var about = new ClanParameters(
            ScreenName, ScreenId, OriginalLocation, "Metagame", "Interface", Analytics.InteractionId, NameOf(Badge.RightColor), NameOf(Badge.LeftColor), Emblems.GetIconNameBySprite(Emblems.DecodeBadgeIcon(Badge.Icon)),
            clan.AutoApprove, clan.RequiredScore, clan.Language, clan.Name, clan.Description);
        // The two events share no base type but object, and the cast gives the conditional
        // expression that type.
        Analytics.Send(IsNew ? new ClanCreation(about) : (object)new ClanEdition(about));
    }

    /// <summary>
    /// A colour's name is looked up by the colour itself, so the code has to be decoded first.
    /// </summary>
    private string NameOf(int color) => Colors.GetColorNameByColor(Colors.DecodeBadgeColor(color));

    [Sample] private static ClanForm Sample() => ClanForm.New;

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        (account.Player.Data.Trophies, account.Player.Data.League) = (700, 4);
        // Gold for the price of a new clan. The 700 trophies above decide which minimums the
        // sample form offers.
        account.Wallet.EarnGold(1200);
    }

    [AnalyticsEvent("ClanCreation")]
    private sealed record ClanCreation(ClanParameters Clan);

    [AnalyticsEvent("ClanEdition")]
    private sealed record ClanEdition(ClanParameters Clan);

    /// <summary>
    /// Shared by both events, so founding and editing report the same set of values.
    /// </summary>
    [AnalyticsParameters(HasCapitalKeys = true)]
    private sealed record ClanParameters(
        string ScreenName, string ScreenId, string OriginalLocation, string ScreenKind, [property: AnalyticsKey("flow")] string Flow, [property: AnalyticsKey("interactionId")] string InteractionId,
        string BadgeColourRight, string BadgeColourLeft, string BadgeIconName, bool AutoApprove, int RequiredTrophies, string ClanLanguage, string ClanName, string ClanDescription);
}
