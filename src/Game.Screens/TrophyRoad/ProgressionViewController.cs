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

/// <summary>What the player wants to see of his progress.</summary>
/// <param name="Tab">None for wherever something waits.</param>
/// <param name="CharId">Whose road it is about; without it, that of the animal which the player has chosen.</param>
public sealed record ProgressWish(ProgressionTabType? Tab = null, string CharId = "");

/// <summary>The roads on which trophies lead to rewards, the player's own and that of each animal, and how he stands among others with these trophies.</summary>
[Screen, ShowsWallet]
public sealed partial class ProgressionViewController : ViewControllerImplementation<ProgressionView>, IAbout<ProgressWish>
{
    private TrophyRoadViewController? _trophyRoad;
    private MasteryViewController? _mastery;
    private RankingViewController? _ranking;
    private ViewController? _shown;
    private Reaction<int>? _news;
    private bool _hasEntered;

    /// <summary>The animal at which the player has looked last.</summary>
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

    /// <summary>All animals, with the one that the player has come for before the others; first of all comes the player's own road.</summary>
    [Bind] public partial IReadOnlyList<Traveller> Travellers { get; private set; } = [];

    [Bind] public string SeasonTime => SeasonTexts.TimeLeft(Caches);

    /// <summary>Clans have no animals.</summary>
    [Bind] public bool HasTravellers => Tabs.Selected != ProgressionTabType.Leaderboards || _ranking is not { Board.RanksClans: true };

    /// <summary>Whose trophies the page is about; nobody's are all of the player.</summary>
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
        // A page that goes with this screen says so itself.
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

    /// <summary>Counts the trophies of the last match, and celebrates the league to which they have led.</summary>
    private async Task Arrive()
    {
        if (_shown is not TrophyRoadViewController road)
            return;

        await road.CountTrophies();

        // The celebration shows what may still have to be fetched. It waits for the next visit then.
        if (ViewInstance.Exists() && Caches.PlayerCache.HasReachedNewLeague() && Downloads is not { HasAssetsToDownload: true })
        {
            Caches.PlayerCache.SetReachedNewLeague();
            await Screens.Open<LeagueCelebrationViewController>(new NewLeague(Caches.PlayerCache.League));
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

/// <summary>The bars above and below the roads.</summary>
public sealed partial class ProgressionView : FramedView
{
    [Part] public RectTransform Season { get; private set; } = null!;
}

/// <summary>Who has a road of his own.</summary>
/// <param name="animal">None for the player himself.</param>
public sealed partial class Traveller(ProgressionViewController screen, ShownCharacter? animal)
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    public ShownCharacter? Animal => animal;
    public ProgressionTabType Tab => animal == null ? ProgressionTabType.Leagues : ProgressionTabType.Mastery;

    [Bind] public Game.Match.Animals.CharacterObject? Character => animal?.Character;
    [Bind] public bool IsPlayer => animal == null;
    [Bind] public bool IsShown => screen.Shown == (animal?.Id ?? "");
    [Bind] public bool IsLocked => animal is { IsOwned: false };
    [Bind] public int Trophies => animal == null ? Caches.PlayerCache.Trophies : animal.IsOwned ? animal.Trophies : -1;
    [Bind] public int News => animal == null ? Caches.PlayerCache.HasRewardToCollect ? 1 : 0 : animal.PrizesToClaim;
}
