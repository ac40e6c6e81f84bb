using Game.Account.Clans;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>The player's clan.</summary>
/// <remarks>After a login it is known by its name and badge alone, until somebody asks for the rest.</remarks>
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

    /// <summary>The chests with which members want help.</summary>
    public ClanChestHelps Helps { get; }

    /// <summary>What members have bought for each other.</summary>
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

    /// <summary>The trophies of all members; -1 while nobody has asked.</summary>
    public int Score => Details?.Score ?? -1;

    /// <summary>The owner first, then those with the most trophies.</summary>
    public IReadOnlyList<ClanMember> ClanMembers => Details == null ? [] : [.. Details.Members.InOrder];

    /// <summary>Who wants to join, for those who decide on it.</summary>
    public IReadOnlyList<ClanApplication> ClanApplications => Details?.Applications.ToArray() ?? [];

    /// <summary>The player as a member.</summary>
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

    /// <summary>The player has been thrown out, and may not have heard of it yet.</summary>
    public bool KickedFromClan
    {
        get => Known(_kicked);
        set
        {
            _kicked = value;
            Changes.Raise();
        }
    }

    /// <summary>All about the clan; none until somebody has asked.</summary>
    public GetClanAnswer? Details => Known(_detailedId.Length > 0 && _detailedId == Data.Id ? _details : null);

    private DataPlayer Self => Account.Player.Data;

    /// <summary>Takes over what a login says. Nothing else of it is known then but who the members were.</summary>
    public override void UpdateCache(DataClan? data)
    {
        // While there was no connection, nobody could tell him.
        _kicked |= HasClan && string.IsNullOrEmpty(data?.Id);
        Forget();
        base.UpdateCache(data);
    }

    /// <summary>A clan has let the player in; all about it is still to be read.</summary>
    public void EnterClan(DataClan clan)
    {
        using var _ = Account.Hold();
        ForgetOther(clan.Id);
        ClanRules.Enter(Account, clan, Clock.Now());
    }

    /// <summary>Takes in all about the player's clan.</summary>
    public void SetClan(string clanId, GetClanAnswer details)
    {
        using var _ = Account.Hold();
        ForgetOther(clanId);
        (_details, _detailedId) = (details, clanId);
        ClanRules.Join(Account, new DataClan { Id = clanId, Name = details.Name, Badge = details.Badge });
    }

    /// <param name="kickedFromClan">He did not want to leave.</param>
    public void ClearClan(bool kickedFromClan)
    {
        (_kicked, _detailedId) = (kickedFromClan, "");
        Forget();
        ClanRules.Leave(Account);
    }

    public ClanMember? GetMemberById(string memberId) => Details?.Members.FirstOrDefault(member => member.Id == memberId);

    public string? GetMemberName(string memberId) => GetMemberById(memberId)?.Name;

    /// <summary>Who else is there, and not in a match.</summary>
    public IReadOnlyList<ClanMember> GetOnlineMembers() => [.. ClanMembers.Where(member => member.Status == OnlineStatus.Online && member.Id != Self.Id)];

    /// <summary>How many are there, the player included.</summary>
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
        Change(details => details.Members.Remove(GetMemberById(memberId)));
    }

    public void PromoteClanMember(string memberId) => ChangeMember(memberId, static member => member.Rank = MetagameClanConfig.GetNextRank(member.Rank));

    public void DemoteClanMember(string memberId) => ChangeMember(memberId, static member => member.Rank = MetagameClanConfig.GetPreviousRank(member.Rank));

    /// <summary>Somebody else may own the clan now.</summary>
    public void CheckIfOwnerChanged(string ownerId) => ChangeMember(ownerId, static member => member.Rank = MetagameClanConfig.Owner);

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

    private void ChangeMember(string memberId, Action<ClanMember> change)
    {
        if (GetMemberById(memberId) is not { } member)
            return;

        change(member);
        NotifyObservers();
    }

    /// <summary>Changes what is known of the clan, if anything is.</summary>
    private void Change(Action<GetClanAnswer> change)
    {
        if (Details is not { } details)
            return;

        change(details);
        NotifyObservers();
    }
}
