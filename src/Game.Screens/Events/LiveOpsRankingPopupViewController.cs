using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Events;

/// <summary>The ranking of an event: the first players, the score of each further group of positions, and the player's own position.</summary>
[Screen]
public sealed partial class LiveOpsRankingPopupViewController : PopupController<LiveOpsRankingPopupView, Event>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameLiveOpsEventsClient Client { get; }

    /// <summary>The first players, followed by the groups of positions after the first three.</summary>
    [Bind] public partial IReadOnlyList<object> Rows { get; private set; } = [];

    [Bind] public partial EventRankingCellModel? Own { get; private set; }
    [Bind] public partial bool HasFailed { get; private set; }
    [Bind] public bool IsLoading => Own == null && !HasFailed;

    protected override void Present()
    {
        base.Present();
        this.ReportShow();
        Load().Forget();
    }

    protected override void Dismiss()
    {
        this.ReportExit();
        base.Dismiss();
    }

    [Handler]
    private async Task Load()
    {
        HasFailed = false;
        try
        {
            Rank(await Client.GetEventResults(Model.Id));
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            HasFailed = true;
        }
    }

    private void Rank(EventResults results)
    {
        var prizes = ShownEvent.ListPrizes(Model);
        var groups = prizes.Zip(results.GroupsMinScore).Where(static group => !EventRanks.IsTop3(group.First.Rank)).Select(static group => new EventRankingGroup(group.First, group.Second)).ToArray();
        Rows =
        [
            .. results.RankTopPlayers.Select(player => new EventRankingCellModel(player.Name, (int)player.Score, $"{player.Rank}", (int)player.Rank)
            {
                Clan = player.Clan,
                IsSubscriber = player.IsSubscriber,
                Prize = prizes.FirstOrDefault(prize => prize.Rank == player.RankGroup),
            }),
            .. groups.Length > 0 ? [new EventRankingDelimiter()] : Array.Empty<object>(),
            .. groups,
        ];

        // Before the end of an event there is no final rank, but the scores show which one the player would get now.
        var rank = Model.Rank > 0 ? Model.Rank : Model.Score > 0 ? prizes.Zip(results.GroupsMinScore).FirstOrDefault(group => Model.Score >= group.Second).First?.Rank ?? 0 : 0;
        Own = new EventRankingCellModel(Caches.PlayerCache.Name, Model.Score, DescribePlace(results), results.PlayerRank)
        {
            Clan = Caches.ClanCache.HasClan ? new DataClan { Id = Caches.ClanCache.ClanId, Name = Caches.ClanCache.ClanName, Badge = Caches.ClanCache.ClanBadge } : null,
            IsSubscriber = Caches.SubscriptionCache.IsSubscriber,
            Prize = prizes.FirstOrDefault(prize => prize.Rank == rank),
        };
    }

    private static string DescribePlace(EventResults results) => results switch
    {
        { PlayerRank: 0 } => "-",
        { PlayerRank: <= EventRankingCellModel.LastPlaceInNumbers } => $"{results.PlayerRank}",
        { PlayerRankPercentage: < 1 } => "-",
        { PlayerRankPercentage: > 50 } => Localize("ranking_bellow_50_percent"),
        _ => $"{results.PlayerRankPercentage}%",
    };

    [Sample] private static void Sample(PlayerAccount account) => EventSamples.Furnish(account);
    [Sample] private static Event Sample() => EventSamples.First;
}

/// <summary>A player in the ranking of an event.</summary>
/// <param name="Placement">The position, or the top percentage of players to which it belongs.</param>
public sealed record EventRankingCellModel(string PlayerName, int Score, string Placement, int Place)
{
    /// <summary>The last position that is shown as a number. Further positions are shown as a percentage.</summary>
    public const int LastPlaceInNumbers = 100;

    public DataClan? Clan { get; init; }
    public bool IsSubscriber { get; init; }

    /// <summary>The rewards that the player would get if the event ended now.</summary>
    public EventPrize? Prize { get; init; }

    public string ClanName => Clan?.Name is { Length: > 0 } name ? name : Localize("no_clan");
    public IReadOnlyList<Reward> Rewards => Prize?.Rewards ?? [];
    public string Points => ValueTexts.Write(Score, format: null);
}

/// <summary>The heading between the players and the groups of positions in the ranking of an event.</summary>
public sealed record EventRankingDelimiter;

/// <summary>A group of positions in the ranking of an event that have the same rewards.</summary>
/// <param name="Score">The lowest score in the group.</param>
public sealed record EventRankingGroup(EventPrize Prize, int Score)
{
    public string Points => ValueTexts.Write(Score, format: null);
}
