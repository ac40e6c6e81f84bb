using Game.Account.Clans;
using Protos;

namespace Backend.Clans;

public sealed partial class ClanRecord
{
    /// <summary>The sum of all members' trophies.</summary>
    internal int Score { get; set; }

    internal MemberRecord? Owner => Members.FirstOrDefault(static member => member.Rank == MetagameClanConfig.Owner);

    internal MemberRecord? FindMember(string playerId) => Members.FirstOrDefault(member => member.PlayerId == playerId);

    /// <summary>A player's rank; empty if the player is not a member.</summary>
    internal string GetRank(string playerId) => FindMember(playerId)?.Rank ?? "";

    /// <summary>Changes a member's rank. A clan has one owner: the former one becomes an officer.</summary>
    internal void SetRank(MemberRecord member, string rank)
    {
        if (rank == MetagameClanConfig.Owner)
            Owner?.Rank = MetagameClanConfig.Officer;

        member.Rank = rank;
    }

    /// <summary>Removes what the clan knows about a player who is no member. Shares of packages that the player has taken stay taken.</summary>
    internal void Forget(string playerId)
    {
        foreach (var application in Applications.Where(application => application.PlayerId == playerId).ToArray())
            Applications.Remove(application);

        foreach (var package in Packages.Where(package => package.BuyerId == playerId))
            package.BuyerId = IClanPackages.Nobody;

        foreach (var share in Packages.SelectMany(static package => package.Shares).Where(share => share.PlayerId == playerId))
            share.PlayerId = IClanPackages.Nobody;
    }

    /// <summary>The short form that members' accounts hold.</summary>
    internal DataClan Summarize() => new() { Id = Id, Name = Name, Badge = Badge };
}

public sealed partial class MemberRecord
{
    private const int Day = 24 * 60 * 60;

    /// <summary>The weekday on which Unix time began, from 0 for Monday: 1 January 1970 was a Thursday.</summary>
    private const int FirstDay = 3;

    /// <summary>Starts a new week in the weekly numbers if one has begun.</summary>
    internal void BeginWeek(long now)
    {
        var week = (now / Day + FirstDay) / 7;
        if (week == Week)
            return;

        (HelpsInLastWeek, HelpsInWeek, Week) = (week == Week + 1 ? HelpsInWeek : 0, 0, week);
    }
}
