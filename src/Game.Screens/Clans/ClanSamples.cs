/*
 * Builds a fixed clan of nine members and makes the sample player its owner. Found sets up the
 * account, joins it to the clan and registers Describe as the sample server's answer, so that the
 * account and a later reload show the same clan. The id, name and trophies of the player stand in
 * both methods and must agree.
 */
using Game.Account;
using Game.Account.Clans;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Clans;

/// <summary>A player who owns a clan, for sample views of screens.</summary>
public static class ClanSamples
{
    public const string Id = "otters";

    /// <summary>
    /// The position decides more than the order. Index 0 becomes "mate0", an officer and subscriber
    /// with 9 helps this week and 0 in the last; index 7 becomes "mate7", a plain member with 2 and
    /// 21. With more than ten entries, the helps of this week would fall below zero.
    /// </summary>
    private static readonly (string Name, int Trophies, OnlineStatus Status)[] Mates =
    [
        ("半糖奶茶", 1840, OnlineStatus.Online), ("Bo", 1310, OnlineStatus.Battle), ("爱吃锦鲤", 960, OnlineStatus.Offline), ("Juniper", 742, OnlineStatus.Online),
        ("夏天的西瓜", 655, OnlineStatus.Offline), ("Cleo 7", 410, OnlineStatus.Offline), ("慢慢的乌龟", 288, OnlineStatus.Online), ("Dot", 97, OnlineStatus.Offline),
    ];

    public static void Found(PlayerAccount account)
    {
        CharacterSamples.Furnish(account);
        (account.Player.Data.Id, account.Player.Data.Name, account.Player.Data.Trophies) = ("ann", "勇敢的小狮子", 1240);
        account.Player.Touch();
        var clan = Describe();
        ClanRules.Join(account, new DataClan { Id = Id, Name = clan.Name, Badge = clan.Badge });
        // Builds a new answer for each request, so changes to one answer do not show up in the
        // next.
        Runtime.Current.Get<SampleServer>().Answer("metagame.clanHandler.getClan", static _ => Describe());
    }

    /// <summary>
    /// The clan's score is the sum of its members' scores: 1240 for the owner and 6302 for the
    /// mates make 7542. Adjust it when a score changes.
    /// </summary>
    public static GetClanAnswer Describe() => new()
    {
        Name = "月光水獭",
        Description = "每天晚上八点一起组队！新手也欢迎，我们会教你。Friendly otters, all welcome.",
        AllowApplication = true,
        RequiredScore = 100,
        Score = 7542,
        Ranking = 12,
        Language = "zh-CN",
        Badge = new ClanBadge { LeftColor = 7, RightColor = 6, Icon = 6 },
        Members =
        {
            new ClanMember { Id = "ann", Name = "勇敢的小狮子", Rank = MetagameClanConfig.Owner, Score = 1240, Status = OnlineStatus.Online, CurrentWeekHelps = 14, LastWeekHelps = 31 },
            Mates.Select(static (mate, index) => new ClanMember
            {
                Id = $"mate{index}",
                Name = mate.Name,
                Rank = index < 2 ? MetagameClanConfig.Officer : MetagameClanConfig.Member,
                Score = mate.Trophies,
                Status = mate.Status,
                Subscriber = index is 0 or 3,
                CurrentWeekHelps = 9 - index,
                LastWeekHelps = 3 * index,
            }),
        },
        Applications = { new ClanApplication { ApplicantId = "eve", ApplicantName = "小浣熊" }, new ClanApplication { ApplicantId = "finn", ApplicantName = "Finn" } },
    };
}
