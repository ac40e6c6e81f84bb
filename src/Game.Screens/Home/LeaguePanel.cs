using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.Subscriptions;
using Game.Account.TrophyRoad;
using Game.Metagame;
using Game.Metagame.Leagues;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>Who the player is: his name, league and trophies, and how far he has come on the league's part of the trophy road.</summary>
public sealed partial class LeaguePanel : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    /// <summary>More steps than these do not fit side by side.</summary>
    public const int MiniTrophyRoadMaxItems = 10;

    [Part] private SimpleTrophyRoadView _road = null!;

    private Reaction<RoadPage>? _following;

    [Bind] public string PlayerName => Caches.PlayerCache.Name;
    [Bind] public string ClanName => Caches.ClanCache.HasClan ? Caches.ClanCache.ClanName : "";
    [Bind] public bool IsSubscriber => Caches.SubscriptionCache.IsSubscriber;
    [Bind] public int Trophies => Caches.PlayerCache.Trophies;
    [Bind] public int League => Caches.PlayerCache.League;
    [Bind] public Sprite? Badge => Look?.Sprite;
    [Bind] public Color NumberColor => Look?.NumberColor ?? Color.White;

    /// <summary>What waits for the player on the road.</summary>
    [Bind] public Sprite? Prize => TrophyRoadRules.FindNextReward(Caches.Account) is { Rewards: [var reward, ..] } ? Pictures.Find(reward) : null;

    private LeagueObject? Look => Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!.GetLeagueObject(League);

    protected override void OnEnable() => _following ??= new Reaction<RoadPage>(null, FindPage, Show);

    protected override void OnDisable()
    {
        _following?.Dispose();
        _following = null;
    }

    /// <summary>The part of the league's road on which the player is now, in pages that fit.</summary>
    private static RoadPage FindPage()
    {
        var (account, player) = (Caches.Account, Caches.PlayerCache);
        var items = account.Config.TrophyRoadConfig.GetItemsForLeague(player.League, account.GetTrophyRoadRevampGroup());
        var (now, best) = player.ItemsPercentage(items);
        var first = Math.Clamp((int)(now * items.Count) / MiniTrophyRoadMaxItems * MiniTrophyRoadMaxItems, 0, Math.Max(0, items.Count - 1));
        var count = Math.Min(MiniTrophyRoadMaxItems, items.Count - first);
        if (count <= 0)
            return new RoadPage(0, 0, 0);

        return new RoadPage(count, ShareOf(now), ShareOf(best));

        float ShareOf(float share) => Math.Clamp((share * items.Count - first) / count, 0, 1);
    }

    private void Show(RoadPage page)
    {
        _road.SceneObject.SetActive(page.Count > 0);
        if (page.Count == 0)
            return;

        _road.Setup(page.Count, page.Now, page.Best);
    }

    /// <summary>What the small road shows.</summary>
    private sealed record RoadPage(int Count, float Now, float Best);
}
