using System.Numerics;
using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Leagues;
using Game.Screens.Players;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>The player's name, league and trophies, and the progress on the league's part of the trophy road.</summary>
/// <remarks>Newly won trophies are not counted until they are celebrated.</remarks>
public sealed partial class LeaguePanel : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }
    [Dependency] private static partial PlayerRoles Roles { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>The number of steps that fit side by side.</summary>
    public const int MiniTrophyRoadMaxItems = 10;

    private const float SecondsToFill = 0.8f;
    private const float WidthOfBadge = 78;

    private readonly Derived<Sprite?> _prize = new(static () => Caches.PlayerCache.TutorialStep.IsComplete && TrophyRoadRules.FindNextReward(Caches.Account) is { Rewards: [var reward, ..] } ? Pictures.Find(RewardPictures.Foresee(reward)) : null);

    private readonly Derived<int> _prizes = new(static () => TrophyRoadRules.GetRoad(Caches.Account).Count(static item => TrophyRoadRules.IsCollectible(Caches.Account, item)));

    [Part] private SimpleTrophyRoadView _road = null!;
    [Part] private CurrencyView _trophies = null!;
    [Part] private RectTransform _badge = null!;

    private Reaction<RoadPage>? _following;
    private RoadPage _shown = new(0, 0, 0, 0, 0);

    /// <summary>Won trophies that the panel does not show yet.</summary>
    [Bind] public partial int OnTheWay { get; private set; }

    /// <summary>The part of the won trophies by which the season's best has risen.</summary>
    [Bind] private partial int BestOnTheWay { get; set; }

    [Bind] public string PlayerName => Caches.PlayerCache.Name;
    [Bind] public string ClanName => Caches.ClanCache.HasClan ? Caches.ClanCache.ClanName : "";
    [Bind] public bool IsSubscriber => Caches.SubscriptionCache.ShouldDisplaySubscriptionPerks;

    /// <summary>The badges of the player's roles; none for most players.</summary>
    [Bind] public Sprite? VipBadge => Roles.GetPlayerRoleVipBadge(PlayerRoles.FindVip(Caches.PlayerCache.Roles));

    [Bind] public Sprite? CreatorBadge => Roles.GetPlayerRoleContentCreatorBadge(PlayerRoles.FindContentCreator(Caches.PlayerCache.Roles));

    /// <summary>The name makes room for the badges.</summary>
    [Bind] public Vector2 NameSize => new(500 - (VipBadge.Exists() ? WidthOfBadge : 0) - (CreatorBadge.Exists() ? WidthOfBadge : 0), 90);

    [Bind] public int Trophies => Caches.PlayerCache.Trophies - OnTheWay;

    /// <summary>The league that belongs to the shown trophies. A new league appears when the trophies arrive.</summary>
    [Bind] public int League => OnTheWay > 0 ? Math.Min(Caches.PlayerCache.League, Caches.Account.Config.LeagueConfig.GetLeagueForScore(Trophies)) : Caches.PlayerCache.League;

    [Bind] public Sprite? Badge => Look?.Sprite;
    [Bind] public Color NumberColor => Look?.NumberColor ?? Color.White;

    /// <summary>The next reward on the trophy road; none during the tutorial, when the road is closed.</summary>
    [Bind] public Sprite? Prize => _prize.Value;

    /// <summary>The number of unclaimed rewards on the trophy road.</summary>
    [Bind] public int Prizes => _prizes.Value;

    private LeagueObject? Look => Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!.GetLeagueObject(League);

    /// <summary>Whether won trophies are flying to the panel.</summary>
    public bool IsCelebrating => _trophies.IsEarning;

    /// <summary>Shows the trophies from before the last match.</summary>
    public void Hold()
    {
        OnTheWay = Math.Max(0, Caches.PlayerCache.TrophiesDelta);
        BestOnTheWay = Math.Min(OnTheWay, Caches.PlayerCache.SeasonMaxTrophiesDelta);
    }

    /// <summary>Shows all trophies.</summary>
    public void Release() => OnTheWay = BestOnTheWay = 0;

    /// <summary>Lets the trophies of the last match fly to the panel, and then shows a new league.</summary>
    public void Celebrate()
    {
        var isPromoted = Caches.PlayerCache.HasReachedNewLeague();
        Caches.PlayerCache.ResetTrophiesDelta();
        if (OnTheWay == 0)
            Arrive(isPromoted);
        else
            _trophies.Earn(GetComponentInParent<Canvas>()!.Transform.Position, OnTheWay, () => Arrive(isPromoted));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        _following ??= new Reaction<RoadPage>(null, FindPage, Show);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        _following?.Dispose();
        _following = null;
        Release();
    }

    private void Arrive(bool isPromoted)
    {
        Release();
        if (!isPromoted || !IsActiveAndEnabled)
            return;

        _badge.LocalScale = new Vector3(2.2f);
        _badge.TweenScale(1, 0.7f).Ease(Ease.OutBack);
    }

    /// <summary>The page of the league's road with the player's position. A page has as many steps as fit.</summary>
    private RoadPage FindPage()
    {
        var (account, player) = (Caches.Account, Caches.PlayerCache);
        var items = account.Config.TrophyRoadConfig.GetItemsForLeague(League, account.GetTrophyRoadRevampGroup());
        var (now, best) = (TrophyRoadRules.GetProgress(account, League, Trophies, items), TrophyRoadRules.GetProgress(account, League, player.SeasonMaxTrophies - BestOnTheWay, items));
        var first = Math.Clamp((int)(now * items.Count) / MiniTrophyRoadMaxItems * MiniTrophyRoadMaxItems, 0, Math.Max(0, items.Count - 1));
        var count = Math.Min(MiniTrophyRoadMaxItems, items.Count - first);
        return count > 0 ? new RoadPage(League, first, count, ShareOf(now), ShareOf(best)) : new RoadPage(League, 0, 0, 0, 0);

        float ShareOf(float share) => Math.Clamp((share * items.Count - first) / count, 0, 1);
    }

    /// <summary>Shows a page. While trophies arrive on the same page, the bar fills with an animation.</summary>
    private void Show(RoadPage page)
    {
        var before = _shown;
        _shown = page;
        Tween.Kill(_road);
        _road.SceneObject.SetActive(page.Count > 0);
        if (IsCelebrating && page.Now > before.Now && page with { Now = 0, Best = 0 } == before with { Now = 0, Best = 0 })
            Tween.Value(before.Now, page.Now, SecondsToFill, now => _road.UpdateProgress(now, page.Best)).Ease(Ease.OutQuad).For(_road);
        else if (page.Count > 0)
            _road.Setup(page.Count, page.Now, page.Best);
    }

    /// <summary>The content of the small road: the steps of a page, and the present and the best progress from 0 to 1.</summary>
    private sealed record RoadPage(int League, int First, int Count, float Now, float Best);
}
