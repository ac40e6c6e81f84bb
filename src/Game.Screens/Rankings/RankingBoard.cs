using Game.Account.Leagues;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Metagame.Players;
using Game.Screens.Widgets;
using Protos;
using Player = Protos.Player;

namespace Game.Screens.Rankings;

public enum RankingScreenTabType
{
    Global,

    /// <summary>The players of the player's country.</summary>
    Local,

    Friends,
    Clans,
}

/// <summary>The question to the server behind a ranking, by which its answer is cached.</summary>
/// <param name="Character">The animal whose trophies count; empty for the player's total.</param>
/// <param name="Around">The player's country, friends or clan. When these change, the ranking is loaded anew.</param>
public sealed record RankingQuestion(RankingScreenTabType Tab, string Character, string Around);

/// <summary>The rankings of players and clans, with the player's own place.</summary>
/// <remarks>A ranking that was loaded before shows at once, until the server's new answer arrives.</remarks>
public sealed partial class RankingBoard
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial IRankings Players { get; }
    [Dependency] private partial MetagameClanClient Clans { get; }
    [Dependency] private partial InFlight InFlight { get; }

    private readonly Dictionary<RankingQuestion, IReadOnlyList<RankingCellInfo>> _known = [];

    /// <summary>Whether answers are cached as long as the board is open, instead of being refreshed with each visit.</summary>
    public bool KeepsAnswers { get; init; }

    [Bind]
    public TabBar<RankingScreenTabType> Tabs { get; } = new(
        new(RankingScreenTabType.Global, "ranking_global", "globe"), new(RankingScreenTabType.Local, "ranking_local", "map"),
        new(RankingScreenTabType.Friends, "friends", "friends"), new(RankingScreenTabType.Clans, "clans_tab", "clan"));

    /// <summary>The animal whose trophies count; empty for the player's total. The clans' ranking ignores it.</summary>
    [Bind] public partial string Character { get; set; } = "";

    [Bind] public bool RanksClans => Tabs.Selected == RankingScreenTabType.Clans;

    [Bind]
    public RankingQuestion Question => Tabs.Selected switch
    {
        RankingScreenTabType.Local => new(Tabs.Selected, Character, Caches.PlayerCache.Locale),
        RankingScreenTabType.Friends => new(Tabs.Selected, Character, string.Join(' ', Caches.FriendsCache.FriendsList.Select(static friend => friend.Id))),
        RankingScreenTabType.Clans => new(Tabs.Selected, "", Caches.ClanCache.ClanId),
        _ => new(Tabs.Selected, Character, ""),
    };

    /// <summary>Identifies the ranking. When it changes, the list scrolls to the top.</summary>
    [Bind] public string Page => $"{Tabs.Selected} {Character}";

    [Bind] public IReadOnlyList<RankingCellInfo> Rows => Answer ?? [];

    /// <summary>The rows of the selected ranking; null until the server has answered.</summary>
    [Bind] private partial IReadOnlyList<RankingCellInfo>? Answer { get; set; }

    /// <summary>The row of the player or of the player's clan; null if there is none.</summary>
    [Bind] public partial RankingCellInfo? Own { get; private set; }

    [Bind] public partial bool HasFailed { get; private set; }

    /// <summary>Whether the friends' ranking is selected, and the player has no friends yet.</summary>
    [Bind] public bool IsAlone => Tabs.Selected == RankingScreenTabType.Friends && Caches.FriendsCache.FriendsList.Count == 0;

    [Bind] public bool IsLoading => Answer == null && !HasFailed && !IsAlone;
    [Bind] public bool IsEmpty => Answer is { Count: 0 };

    /// <summary>Loads the selected ranking. The player may have selected another one before the answer arrives.</summary>
    public async Task Load()
    {
        var question = Question;
        HasFailed = false;
        Show(_known.GetValueOrDefault(question));
        if (IsAlone || (KeepsAnswers && Answer != null))
            return;

        try
        {
            _known[question] = await InFlight.Once(question, () => Ask(question));
            if (question == Question)
                Show(_known[question]);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"No ranking of {question.Tab}. Code: {(failure as RequestException)?.Code}");
            HasFailed |= question == Question && Answer == null;
        }
    }

    private void Show(IReadOnlyList<RankingCellInfo>? rows) => (Answer, Own) = (rows, rows?.FirstOrDefault(static row => row.ItsPlayerCell));

    private async Task<IReadOnlyList<RankingCellInfo>> Ask(RankingQuestion question)
    {
        if (question.Tab == RankingScreenTabType.Clans)
        {
            var (clans, place) = await Clans.GetClanRankings(IRankings.PageSize);
            return Arrange(clans.Select(Describe), DescribeOwnClan(place));
        }

        // The player comes first in the list, since the server compares only one page of players.
        var answer = question.Tab == RankingScreenTabType.Friends
            ? await Players.GetMembers(new GetRankingMemberArgs { Char = question.Character, MembersIds = { Caches.FriendsCache.FriendsList.Select(static friend => friend.Id).Prepend(Caches.PlayerCache.PublicId) } })
            : await Players.GetTop(new GetTopArgs { PageSize = IRankings.PageSize, Char = question.Character, Locale = question.Around });
        return Arrange(answer.Ranking.Select(player => Describe(player, question.Character)), DescribePlayer(question.Character, answer.PlayerPosition));
    }

    /// <summary>
    /// Numbers the rows. A player who is not among the best is appended, with the real rank. The details of the player's clan may not be loaded
    /// yet, so its flag and size come from the ranking.
    /// </summary>
    private static IReadOnlyList<RankingCellInfo> Arrange(IEnumerable<RankingCellInfo> best, OwnRankingCellInfo? own)
    {
        List<RankingCellInfo> rows = [.. best.Select((row, index) => (row.Id == own?.Id ? own with { Flag = row.Flag, Members = row.Members } : row) with { Rank = (uint)index + 1, Index = index })];
        if (own != null && !rows.Exists(static row => row.ItsPlayerCell))
            rows.Add(own with { Index = rows.Count });

        return rows;
    }

    private RankingCellInfo Describe(Player player, string character) => new(player.Id, player.Name, player.Score)
    {
        League = player.League,
        CharRank = RankOf(character, player.Score),
        IsSubscriber = player.IsSubscriber,
        Flag = FlagConfigObject.GetFlagDataByLocale(player.Locale).Sprite,
        ClanId = player.Clan?.Id ?? "",
        ClanName = player.Clan?.Name ?? "",
        Badge = player.Clan?.Badge,
    };

    private OwnRankingCellInfo DescribePlayer(string character, PlayerPositionInRanking? place)
    {
        var (player, clan) = (Caches.PlayerCache, Caches.ClanCache);
        var score = character.Length == 0 ? player.Trophies : (int)(Caches.InventoryCache.GetMetagameCharacter(character)?.Trophies ?? 0);
        return new OwnRankingCellInfo(player.PublicId, player.Name, score)
        {
            Rank = (uint)(place?.Rank ?? 0),
            League = player.League,
            CharRank = RankOf(character, score),
            IsSubscriber = Caches.SubscriptionCache.IsSubscriber,
            Flag = FlagConfigObject.GetFlagDataByLocale(player.Locale).Sprite,
            ClanId = clan.ClanId,
            ClanName = clan.ClanName,
            Badge = clan.ClanBadge,
        };
    }

    private RankingCellInfo Describe(ClanSearchResult clan) => new(clan.Id, clan.Name, clan.Score)
    {
        IsClan = true,
        Flag = FlagConfigObject.GetFlagDataByLanguage(clan.Language).Sprite,
        ClanId = clan.Id,
        Badge = clan.Badge,
        Members = CountMembers(clan.MemberCount),
    };

    private OwnRankingCellInfo? DescribeOwnClan(ClanRanking place)
    {
        var clan = Caches.ClanCache;
        return clan.HasClan
            ? new OwnRankingCellInfo(clan.ClanId, clan.ClanName, place.Score)
            {
                Rank = (uint)place.Rank,
                IsClan = true,
                Flag = FlagConfigObject.GetFlagDataByLanguage(clan.Language).Sprite,
                ClanId = clan.ClanId,
                Badge = clan.ClanBadge,
                Members = CountMembers(clan.ClanMembers.Count),
            }
            : null;
    }

    private int RankOf(string character, int trophies) => character.Length == 0 ? 0 : Caches.Account.Config.TrophyRoadConfig.GetCharacterRank(trophies);

    private string CountMembers(int members) => members > 0 ? $"{members}/{Caches.Account.Config.ClanConfig.ClanCapacity}" : "";
}
