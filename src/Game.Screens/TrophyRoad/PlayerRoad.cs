using Engine.Ui;
using Game.Account.Rewards;
using Game.Account.TrophyRoad;
using Game.Metagame.Leagues;
using Game.Metagame.Rewards;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.TrophyRoad;

/// <summary>The player's own trophy road through all leagues.</summary>
public sealed partial class PlayerRoad : Road
{
    private readonly IReadOnlyList<TrophyRoadItem> _items;

    public PlayerRoad()
    {
        var items = _items = TrophyRoadRules.GetRoad(Caches.Account);
        Steps = [.. items.Select((item, index) => item.IsLeagueReward ? new LeagueStep(this, index, item) : new RoadStep(this, index, item.Trophies, item.Rewards))];
        var leagues = new List<RoadLeague>();
        for (var i = 0; i < items.Count; i++)
        {
            if (i == 0 || items[i].League != items[i - 1].League)
                leagues.Add(new RoadLeague(items[i].League, i, items.Skip(i).TakeWhile(item => item.League == items[i].League).Count()));
        }

        if (leagues.Count > 0)
            (leagues[0].IsFirst, leagues[^1].IsLast) = (true, true);

        Leagues = leagues;
    }

    public override IReadOnlyList<RoadStep> Steps { get; }

    public IReadOnlyList<RoadLeague> Leagues { get; }

    public override int Trophies => Caches.PlayerCache.Trophies;
    public override int BestTrophies => Caches.PlayerCache.SeasonMaxTrophies;
    public override int Claimed => Caches.PlayerCache.TrophyRoadClaimed;

    public TrophyRoadItem ItemOf(RoadStep step) => _items[step.Index];

    internal override bool Brings(string animal, RoadStep step) => _items.FirstOrDefault(item => item.Rewards is [{ IsSpecificCharacter: true } first, ..] && first.Type == animal) == ItemOf(step);

    public override Task<CollectedRewards> Collect() => Client.CollectReward();

    protected override int? FindNext() => TrophyRoadRules.FindNextReward(Caches.Account)?.Trophies;
}

/// <summary>The first step of a league.</summary>
public sealed class LeagueStep(Road road, int index, TrophyRoadItem item) : RoadStep(road, index, item.Trophies, item.Rewards)
{
    public override int League => item.League;
}

/// <summary>A league's part of the trophy road, with its landscape.</summary>
/// <param name="first">Index of its first step.</param>
/// <param name="count">The number of its steps.</param>
public sealed partial class RoadLeague(int number, int first, int count)
{
    /// <summary>The length of the landscape before the first step and after the last one, in steps.</summary>
    private const float Beyond = 12;

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial Game.Metagame.MetagameCacheCollection Caches { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    public bool IsFirst { get; set; }
    public bool IsLast { get; set; }

    [Bind] public int Number => number;
    [Bind] public float From => IsFirst ? -Beyond : Begin;
    [Bind] public float To => IsLast ? End + Beyond : End;

    /// <summary>The place where the league begins, without the landscape before the road.</summary>
    [Bind] public float Begin => first - 0.5f;
    [Bind] public float End => first + count - 0.5f;

    [Bind] public string Title => Localize("league_n", number);
    [Bind] public LeagueObject? Land => Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!.GetLeagueObject(number);

    /// <summary>Whether another league lies before this one.</summary>
    [Bind] public bool HasBorder => !IsFirst;

    /// <summary>The animals and items that players can find from this league on.</summary>
    [Bind]
    public IReadOnlyList<Sprite> Finds => field ??=
    [
        .. Caches.Account.Config.CharacterConfig.GetCharsForLeague(number).Select(static animal => Pictures.FindFace(animal.Id)).OfType<Sprite>(),
        .. Caches.ItemCache.GetItemsForLeague(number).Select(static item => Pictures.Find(item.Key)).OfType<Sprite>(),
    ];

    [Bind] public bool IsEmpty => Finds.Count == 0;

    /// <summary>Draws the landscape on other threads, and loads one animal in each frame, so that the league appears without a slow frame.</summary>
    public async Task Prepare()
    {
        foreach (var hills in new[] { Land?.Far, Land?.Near })
        {
            if (hills.Exists())
                hills.Prepare().Forget();
        }

        foreach (var animal in Caches.Account.Config.CharacterConfig.GetCharsForLeague(number).ToArray())
        {
            _ = Pictures.FindFace(animal.Id);
            await GameTask.NextFrame();
        }
    }
}
