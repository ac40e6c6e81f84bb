using Game.Account.Clans;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>The player's clan.</summary>
/// <remarks>After a login only its name and badge are known. The rest is loaded when needed.</remarks>
public sealed class MetagameClanCache : MetagameCache<MetagameClanCache, DataClan>
{
    private GetClanAnswer? _details;
    private string _detailedId = "";
    private IReadOnlyList<ClanSearchResult> _recommended = [];
    private bool _kicked;

    public MetagameClanCache(MetagameCacheCollection caches) : base(caches)
    {
        Helps = new ClanChestHelps(caches, Changes, NotifyObservers);
        Packages = new ClanPackages(caches, Changes, NotifyObservers);
    }

    /// <summary>The members' requests for help with chests.</summary>
    public ClanChestHelps Helps { get; }

    /// <summary>The packages that members have bought for each other.</summary>
    public ClanPackages Packages { get; }

    public bool HasClan => Data.Id.Length > 0;
    public string ClanId => Data.Id;
    public string ClanName => Data.Name;
    public ClanBadge? ClanBadge => Details?.Badge ?? Data.Badge;
    public bool HasDetailedInfo => Details != null;
    public string Description => Details?.Description ?? "";
    public string Language => Details?.Language ?? "";
    public bool AllowApplication => Details?.AllowApplication ?? false;
    public bool AutoApprove => Details?.AutoApprove ?? false;
    public int RequiredScore => Details?.RequiredScore ?? 0;
    public int RankingPosition => Details?.Ranking ?? 0;

    /// <summary>The sum of all members' trophies; -1 if it has not been loaded.</summary>
    public int Score => Details?.Score ?? -1;

    /// <summary>The owner first, then by trophies.</summary>
    public IReadOnlyList<ClanMember> ClanMembers => Details == null ? [] : [.. Details.Members.InOrder];

    /// <summary>The open applications. The server sends them only to members who may decide on them.</summary>
    public IReadOnlyList<ClanApplication> ClanApplications => Details?.Applications.ToArray() ?? [];

    /// <summary>The player's entry in the list of members.</summary>
    public ClanMember PlayerInfo => GetMemberById(Self.Id) ?? new ClanMember { Id = Self.Id, Name = Self.Name, Rank = MetagameClanConfig.Member, Score = (int)Self.Trophies };

    public IReadOnlyList<ClanSearchResult> RecommendedClans
    {
        get => Known(_recommended);
        set
        {
            _recommended = value;
            Changes.Raise();
        }
    }

    /// <summary>True if the player was removed from the clan and has not been told yet.</summary>
    public bool KickedFromClan
    {
        get => Known(_kicked);
        set
        {
            _kicked = value;
            Changes.Raise();
        }
    }

    /// <summary>The clan's complete data; null if it has not been loaded.</summary>
    public GetClanAnswer? Details => Known(_detailedId.Length > 0 && _detailedId == Data.Id ? _details : null);

    private DataPlayer Self => Account.Player.Data;

    /// <summary>Replaces the clan by the account's data after a login. Details are cleared, except the names of members.</summary>
    public override void UpdateCache(DataClan? data)
    {
        Forget();
        base.UpdateCache(data);
    }

    /// <summary>Makes the player a member of a clan whose details are not loaded yet.</summary>
    public void EnterClan(DataClan clan)
    {
        using var _ = Account.Hold();
        ForgetOther(clan.Id);
        ClanRules.Enter(Account, clan, Clock.Now());
    }

    /// <summary>Sets the complete data of the player's clan.</summary>
    public void SetClan(string clanId, GetClanAnswer details)
    {
        using var _ = Account.Hold();
        ForgetOther(clanId);
        (_details, _detailedId) = (details, clanId);
        ClanRules.Join(Account, new DataClan { Id = clanId, Name = details.Name, Badge = details.Badge });
    }

    /// <param name="kickedFromClan">True if the player was removed by others.</param>
    public void ClearClan(bool kickedFromClan)
    {
        (_kicked, _detailedId) = (kickedFromClan, "");
        Forget();
        ClanRules.Leave(Account);
    }

    public ClanMember? GetMemberById(string memberId) => Details?.Members.FirstOrDefault(member => member.Id == memberId);

    public string? GetMemberName(string memberId) => GetMemberById(memberId)?.Name;

    /// <summary>Whether the player is the only member. False while the members are not loaded yet.</summary>
    public bool IsAlone => Details is { Members.Count: 1 };

    /// <summary>The other members who are online and not in a match.</summary>
    public IReadOnlyList<ClanMember> GetOnlineMembers() => [.. ClanMembers.Where(member => member.Status == OnlineStatus.Online && member.Id != Self.Id)];

    /// <summary>The number of online members, including the player and members in matches.</summary>
    public int GetTotalOnlineMembersCount() => ClanMembers.Count(static member => member.Status != OnlineStatus.Offline);

    public void SetClanScore(int score) => Change(details => details.Score = score);

    public void AddMember(ClanMember member) => Change(details =>
    {
        if (GetMemberById(member.Id) == null)
            details.Members.Add(member);
    });

    public void RemoveMember(string memberId)
    {
        if (memberId == Self.Id)
        {
            ClearClan(kickedFromClan: true);
            return;
        }

        Helps.RemoveOf(memberId);
        Packages.RemoveOf(memberId);
        if (GetMemberById(memberId) is { } member)
            Change(details => details.Members.Remove(member));
    }

    public void PromoteClanMember(string memberId) => ChangeMember(memberId, member => SetRank(member, MetagameClanConfig.GetNextRank(member.Rank)));

    public void DemoteClanMember(string memberId) => ChangeMember(memberId, member => SetRank(member, MetagameClanConfig.GetPreviousRank(member.Rank)));

    /// <summary>Updates the owner's rank, since the clan may have a new owner.</summary>
    public void CheckIfOwnerChanged(string ownerId) => ChangeMember(ownerId, member => SetRank(member, MetagameClanConfig.Owner));

    public void UpdateMemberStatus(ClanMemberStatusPush news) => ChangeMember(news.PlayerId, member =>
    {
        member.Status = news.Status;
        member.GameMode = news.GameMode.Length > 0 ? news.GameMode : member.GameMode;
        member.TeamSize = news.TeamSize > 0 ? news.TeamSize : member.TeamSize;
    });

    public void AddApplication(ClanApplication application) => Change(details =>
    {
        if (details.Applications.All(other => other.ApplicantId != application.ApplicantId))
            details.Applications.Add(application);
    });

    public void RemoveApplication(string applicantId) => Change(details =>
    {
        foreach (var application in details.Applications.Where(application => application.ApplicantId == applicantId).ToArray())
            details.Applications.Remove(application);
    });

    private void ForgetOther(string clanId)
    {
        if (clanId == Data.Id)
            return;

        _kicked = false;
        Forget();
    }

    private void Forget()
    {
        Helps.Forget();
        Packages.Forget();
    }

    private T Known<T>(T value)
    {
        Changes.Read();
        return value;
    }

    /// <summary>Changes a member's rank. A clan has one owner: the former one becomes an officer.</summary>
    private void SetRank(ClanMember member, string rank)
    {
        if (rank == MetagameClanConfig.Owner)
            Details!.Members.FirstOrDefault(static other => other.IsOwner)?.Rank = MetagameClanConfig.Officer;

        member.Rank = rank;
    }

    private void ChangeMember(string memberId, Action<ClanMember> change)
    {
        if (GetMemberById(memberId) is not { } member)
            return;

        change(member);
        NotifyObservers();
    }

    /// <summary>Changes the clan's complete data, if it has been loaded.</summary>
    private void Change(Action<GetClanAnswer> change)
    {
        if (Details is not { } details)
            return;

        change(details);
        NotifyObservers();
    }
}
