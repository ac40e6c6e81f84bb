using Engine.Ui;
using Game.Account;
using Game.Account.TrophyRoad;
using Game.Metagame;
using Game.Platform.Assets;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Leagues;
using Game.Screens.Navigation;
using Game.Screens.Rankings;
using Game.Screens.Seasons;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;

namespace Game.Screens.TrophyRoad;

public enum ProgressionTabType
{
    Leagues = 0,
    Leaderboards = 1,
    Mastery = 2,
}

/// <summary>The part of the player's progress to open.</summary>
/// <param name="Tab">The tab; null for the one with rewards to claim.</param>
/// <param name="CharId">The animal whose road to show; empty for the selected one.</param>
public sealed record ProgressWish(ProgressionTabType? Tab = null, string CharId = "");

/// <summary>The roads on which trophies bring rewards, the player's own and one for each animal, and the rankings.</summary>
[Screen, ShowsWallet]
public sealed partial class ProgressionViewController : ViewControllerImplementation<ProgressionView>, IAbout<ProgressWish>
{
    private TrophyRoadViewController? _trophyRoad;
    private MasteryViewController? _mastery;
    private RankingViewController? _ranking;
    private ViewController? _shown;
    private Reaction<int>? _news;
    private bool _hasEntered;

    /// <summary>Whether the celebration of a new league has begun. Players who turn the pages arrive again before it is over.</summary>
    private bool _hasCelebrated;

    /// <summary>The animal whose page the player has opened last.</summary>
    private string _animal = "";

    public ProgressionViewController() => Tabs.TabChanged += Turn;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }

    [Bind] public ProgressWish Model { get; private set; } = new();

    [Bind]
    public TabBar<ProgressionTabType> Tabs { get; } = new(
        new(ProgressionTabType.Leagues, "leagues", "trophy"), new(ProgressionTabType.Leaderboards, "ranking_tab", "podium"), new(ProgressionTabType.Mastery, "mastery", "star"));

    /// <summary>The player's own road first, then the animals, beginning with the one for which the screen was opened.</summary>
    [Bind] public partial IReadOnlyList<Traveller> Travellers { get; private set; } = [];

    [Bind] public string SeasonTime => SeasonTexts.TimeLeft(Caches);

    /// <summary>Shows the list of animals. The clans' ranking has none.</summary>
    [Bind] public bool HasTravellers => Tabs.Selected != ProgressionTabType.Leaderboards || _ranking is not { Board.RanksClans: true };

    /// <summary>The animal whose trophies the page shows; empty for the player's total.</summary>
    [Bind] public partial string Shown { get; private set; } = "";

    private string Rewards => $"{Caches.PlayerCache.HasRewardToCollect || Caches.InventoryCache.GetAllRewardsToCollect().Count > 0}";

    Type IAbout.ModelType => typeof(ProgressWish);
    void IAbout.Take(object model) => Model = (ProgressWish)model;

    protected override void Present()
    {
        base.Present();
        _animal = Model.CharId.Length > 0 ? Model.CharId : Caches.InventoryCache.SelectedCharId;
        Travellers =
        [
            new Traveller(this, null),
            .. Caches.InventoryCache.SortedCharacterObjects(Assets.Load<Game.Match.Animals.CharactersConfigObject>("CharactersConfigData")!.CharacterObjects, static character => character.Key, _animal, selectedFirst: true, foundCharactersFirst: true)
                .Where(character => Caches.InventoryCache.IsCharEnabled(character.Key)).Select(character => new Traveller(this, new ShownCharacter(character.Key))),
        ];
        Analytics.StartInteraction();
        this.ReportShow(Rewards);
        _news = new(ViewInstance, () => Caches.InventoryCache.GetAllRewardsToCollect().Count, news => Tabs[ProgressionTabType.Mastery].News = news);
        Turn(Model.Tab ?? ChooseTab());
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        _hasEntered = true;
        Arrive().Forget();
    }

    protected override void DismissImplementation()
    {
        // A page that closes together with this screen sends its own closing event.
        Leave();
        base.DismissImplementation();
    }

    protected override void Dismiss()
    {
        _news?.Dispose();
        this.ReportExit(Rewards);
        Analytics.StopInteraction();
        base.Dismiss();
    }

    public override void Destroy()
    {
        _trophyRoad?.Destroy();
        _mastery?.Destroy();
        _ranking?.Destroy();
        base.Destroy();
    }

    private ProgressionTabType ChooseTab() =>
        !Caches.PlayerCache.HasRewardToCollect && !Caches.PlayerCache.HasReachedNewLeague() && Caches.InventoryCache.GetAllRewardsToCollect().Count > 0 ? ProgressionTabType.Mastery : ProgressionTabType.Leagues;

    private void Turn(ProgressionTabType tab)
    {
        Leave();
        Tabs.Selected = tab;
        if (tab == ProgressionTabType.Mastery)
            Show(_animal);
        else if (tab == ProgressionTabType.Leaderboards)
            Rank();
        else
            ShowOwn();

        AttachViewController(_shown!);
        if (_hasEntered)
            Arrive().Forget();
    }

    private void ShowOwn()
    {
        if (_trophyRoad == null)
        {
            _trophyRoad = new TrophyRoadViewController();
            _trophyRoad.WentOn += GoTo;
        }

        (_shown, Shown) = (_trophyRoad, "");
    }

    private void Show(string animal)
    {
        if (_mastery == null)
        {
            _mastery = new MasteryViewController();
            _mastery.WentOn += GoTo;
        }

        (_animal, Shown, _shown) = (animal, animal, _mastery);
        _mastery.Show(animal);
    }

    private void GoTo(string animal)
    {
        _animal = animal;
        if (Tabs.Selected == ProgressionTabType.Mastery)
            Show(animal);
        else
            Turn(ProgressionTabType.Mastery);
    }

    private void Rank()
    {
        _shown = _ranking ??= new RankingViewController();
        _ranking.ComeFrom(_animal);
        Shown = _ranking.Board.Character;
    }

    private void Leave()
    {
        if (_shown is { } page)
            DetachViewController(page, afterExit: null);

        _shown = null;
    }

    /// <summary>Adds the trophies since the last visit in an animation, and celebrates a new league.</summary>
    private async Task Arrive()
    {
        if (_shown is not TrophyRoadViewController road)
            return;

        await road.CountTrophies();

        // The celebration needs assets that may still be downloading. It then waits for the next visit.
        if (!_hasCelebrated && ViewInstance.Exists() && Caches.PlayerCache.HasReachedNewLeague() && Downloads is not { HasAssetsToDownload: true })
        {
            _hasCelebrated = true;
            await Screens.Open<LeagueCelebrationViewController>(new NewLeague(Caches.PlayerCache.League));
            Caches.PlayerCache.SetReachedNewLeague();
        }

        road.Introduce();
    }

    [Handler]
    private void ExplainSeason() => TooltipView.Explain(
        ViewInstance.Season, SeasonTexts.EndsIn(Caches), SeasonTexts.ResetTip(Caches), AnchorType.Bottom);

    [Handler]
    private void Visit(Traveller traveller)
    {
        if (traveller.IsShown)
            return;

        _animal = traveller.Animal?.Id ?? _animal;
        if (Tabs.Selected == ProgressionTabType.Leaderboards)
            _ranking!.Board.Character = Shown = traveller.Animal?.Id ?? "";
        else if (Tabs.Selected != traveller.Tab)
            Turn(traveller.Tab);
        else
            Show(_animal);
    }

    [Sample] private static void Sample(PlayerAccount account) => RoadSamples.Furnish(account);
    [Sample] private static ProgressWish Sample() => new();
}

/// <summary>The view with the bars above and below the roads.</summary>
public sealed partial class ProgressionView : FramedView
{
    [Part] public RectTransform Season { get; private set; } = null!;
}

/// <summary>An entry in the list of roads.</summary>
/// <param name="animal">The animal; null for the player's own road.</param>
public sealed partial class Traveller(ProgressionViewController screen, ShownCharacter? animal)
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    public ShownCharacter? Animal => animal;
    public ProgressionTabType Tab => animal == null ? ProgressionTabType.Leagues : ProgressionTabType.Mastery;

    [Bind] public Game.Match.Animals.CharacterObject? Character => animal?.Character;
    [Bind] public bool IsPlayer => animal == null;
    [Bind] public bool IsShown => screen.Shown == (animal?.Id ?? "");
    [Bind] public bool IsLocked => animal is { IsOwned: false };

    /// <summary>The animal's trophies; negative for the player, whose road counts them up itself.</summary>
    [Bind] public int Trophies => animal is { IsOwned: true } ? animal.Trophies : -1;

    [Bind] public int News => animal == null ? Caches.PlayerCache.HasRewardToCollect ? 1 : 0 : animal.PrizesToClaim;
}
