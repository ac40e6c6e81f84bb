using Game.Account.Clans;
using Protos;

namespace Backend.Clans;

public sealed partial class ClanRecord
{
    /// <summary>The trophies of all members.</summary>
    internal int Score { get; set; }

    internal MemberRecord? Owner => Members.FirstOrDefault(static member => member.Rank == MetagameClanConfig.Owner);

    internal MemberRecord? FindMember(string playerId) => Members.FirstOrDefault(member => member.PlayerId == playerId);

    /// <summary>Empty for somebody else.</summary>
    internal string GetRank(string playerId) => FindMember(playerId)?.Rank ?? "";

    /// <summary>The clan as its members' accounts name it.</summary>
    internal DataClan Summarize() => new() { Id = Id, Name = Name, Badge = Badge };
}

public sealed partial class MemberRecord
{
    private const int Day = 24 * 60 * 60;

    /// <summary>1970 began on the fourth day of a week.</summary>
    private const int FirstDay = 3;

    /// <summary>Brings the numbers of this week and the last one up to date.</summary>
    internal void BeginWeek(long now)
    {
        var week = (now / Day + FirstDay) / 7;
        if (week == Week)
            return;

        (HelpsInLastWeek, HelpsInWeek, Week) = (week == Week + 1 ? HelpsInWeek : 0, 0, week);
    }
}
