using Engine.Ui;
using Game.Metagame.Clans;
using Protos;

namespace Game.Screens.Clans;

/// <summary>A member in the list of a clan: <c>&lt;ClanMemberCellView member="{Member}" showsPresence="true" onClick="Meet"/&gt;</c>.</summary>
public sealed partial class ClanMemberCellView : Button
{
    private const float OfflineAlpha = 0.5f;

    private static readonly Color OfflineColor = new(0, 0.3137255f, 0.5647059f);
    private static readonly Color OnlineColor = new(0.27f, 0.8f, 0.235f);

    [Bind] public partial ClanMember? Member { get; set; }

    /// <summary>Whether to show who is online and how much each member helps. Only in the player's own clan.</summary>
    [Bind] public partial bool ShowsPresence { get; set; }

    [Bind] public string MemberName => Member?.Name ?? "";
    [Bind] public bool IsSubscriber => Member is { Subscriber: true };
    [Bind] public string RoleKey => Member?.Rank ?? "";
    [Bind] public bool IsLeader => Member is { IsOwner: true };
    [Bind] public bool IsCoLeader => Member is { IsOfficer: true };
    [Bind] public bool HasRole => IsLeader || IsCoLeader;
    [Bind] public int Trophies => Member?.Score ?? 0;
    [Bind] public bool IsOnline => Member is { Status: not OnlineStatus.Offline };
    [Bind] public float Alpha => ShowsPresence && !IsOnline ? OfflineAlpha : 1;
    [Bind] public Color PresenceColor => IsOnline ? OnlineColor : OfflineColor;

    /// <summary>The number of helps in this week and in the last one.</summary>
    [Bind] public string Helps => ShowsPresence && Member != null ? Localize("weekly_helps_summary", Member.CurrentWeekHelps, Member.LastWeekHelps) : "";
}
