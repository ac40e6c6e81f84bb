/*
 * Fills an account and a sample server with made-up rankings, so that ranking screens can open on
 * their own. Furnish is the entry: it gives the account friends, a locale and a clan, then
 * registers one answer each for the top players, the friends and the clans. Rows of players and
 * clans are computed from their index alone, while the friends' ranking is built from the account
 * when the request arrives.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame;
using Game.Screens.Clans;
using Game.Screens.Friends;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Rankings;

/// <summary>Rankings in which the player comes after a hundred others, for screens that are opened on their own.</summary>
public static class RankingSamples
{
    /// <summary>
    /// Scores fall by Step per row, so the hundredth player still has 8420 - 99 * 37 = 4757. Both
    /// places lie beyond the hundred rows listed, so the player and the clan are reported apart
    /// from them.
    /// </summary>
    private const int Best = 8420, Step = 37, PlaceOfPlayer = 4127, PlaceOfClan = 212;

    /// <summary>
    /// The three lists have 11, 8 and 7 entries, which share no factor, so a name meets the same
    /// country again only after 88 rows.
    /// </summary>
    private static readonly string[] Names = ["半糖奶茶", "Juniper", "爱吃锦鲤", "Bo", "夏天的西瓜", "Margarethe 7", "小浣熊", "Finn", "慢慢的乌龟", "Cleo 7", "Dot"];
    private static readonly string[] Countries = ["CN", "US", "SG", "SE", "CN", "DE", "MY", "IE"];
    private static readonly string[] Clans = ["月夜狐", "Otter Bay", "雪山猛虎", "森林守护者", "Storm Paws", "疾风猎豹", "萤火虫谷"];

    public static void Furnish(PlayerAccount account)
    {
        FriendSamples.Furnish(account);
        account.Player.Data.Locale = Countries[0];
        ClanRules.Join(account, new DataClan { Id = ClanSamples.Id, Name = "月光水獭", Badge = new ClanBadge { LeftColor = 7, RightColor = 6, Icon = 6 } });
        var server = Runtime.Current.Get<SampleServer>();
        server.Answer("metagame.rankingHandler.getTop", static _ => new GetTopAnswer
        {
            Code = QuenzaCodes.Ok,
            Ranking = { Enumerable.Range(0, 100).Select(DescribePlayer) },
            PlayerPosition = new PlayerPositionInRanking { Rank = PlaceOfPlayer },
        });
        server.Answer("metagame.rankingHandler.getMembers", args => RankFriends(account, ((GetRankingMemberArgs)args).Char));
        server.Answer("metagame.clanHandler.getClanRankings", static _ => new GetClanRankingsAnswer
        {
            Code = QuenzaCodes.Ok,
            TopClans = { Enumerable.Range(0, 100).Select(DescribeClan) },
            PlayerClan = new ClanRanking { Rank = PlaceOfClan, Score = 7542 },
        });
    }

    private static GetTopAnswer RankFriends(PlayerAccount account, string animal)
    {
        // An empty animal asks for total trophies. An animal that the account lacks counts as 0,
        // so the player still gets a row.
        var own = animal.Length == 0 ? account.Player.Data.Trophies : CharacterRules.Find(account, animal)?.Trophies ?? 0;
        // Friends have only a total score, so a fifth of it stands in for one animal: 1000 becomes
        // 200. The player is appended before sorting and therefore comes after friends with an
        // equal score.
        return new GetTopAnswer
        {
            Code = QuenzaCodes.Ok,
            Ranking =
            {
                account.Get<GetRelationshipsResponse>().Data.Friends
                    .Select(friend => new Player { Id = friend.Id, Name = friend.Name, Locale = "CN", Score = animal.Length == 0 ? friend.Score : friend.Score / 5, League = 4, Clan = friend.Clan })
                    .Append(new Player { Id = account.Player.Data.Id, Name = account.Player.Data.Name, Locale = account.Player.Data.Locale, Score = (int)own, League = 3 })
                    .OrderByDescending(static player => player.Score),
            },
        };
    }

    private static Player DescribePlayer(int index)
    {
        var clan = Clans[index % Clans.Length];
        // The league drops by one every 11 rows, from 10 for the first to 10 - 99 / 11 = 1 for the
        // last. Every third row, from index 2 on, has no clan.
        return new Player
        {
            Id = $"{index:x8}-player",
            Name = Names[index % Names.Length],
            Locale = Countries[index % Countries.Length],
            Score = Best - index * Step,
            League = Math.Max(1, 10 - index / 11),
            IsSubscriber = index % 5 == 1,
            Clan = index % 3 == 2 ? null : new DataClan { Id = clan, Name = clan, Badge = DescribeBadge(clan) },
        };
    }

    private static ClanBadge DescribeBadge(string clan) => ClanBadgeIcon.Draw(clan, Runtime.Current.Get<BadgeColors>().NumberOfColors, Runtime.Current.Get<BadgeIcons>().NumberOfIcons);

    private static ClanSearchResult DescribeClan(int index)
    {
        var name = Clans[index % Clans.Length];
        // Names repeat every seven rows, so the index is added to keep the ids distinct. The badge
        // is drawn from that id, not from the name alone.
        return new ClanSearchResult { Id = $"{name}{index}", Name = name, Score = 10 * (Best - index * Step), Language = index % 3 == 1 ? "en" : "zh-CN", MemberCount = 30 - index % 9, Badge = DescribeBadge($"{name}{index}") };
    }
}
