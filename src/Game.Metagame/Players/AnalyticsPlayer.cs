using Game.Metagame.AbTests;
using Game.Platform.Reporting;

namespace Game.Metagame.Players;

/// <summary>Gives analytics access to the account that is logged in.</summary>
[Service<IAnalyticsPlayer>]
public sealed partial class AnalyticsPlayer : IAnalyticsPlayer
{
    [Dependency] private partial Player? Stored { get; }
    [Dependency] private partial MetagamePlayerCache? Account { get; }
    [Dependency] private partial MetagameRemoteAbTestCache? Tests { get; }

    public string PublicId => Account?.PublicId ?? "";
    public string StoredId => Stored?.PublicId ?? "";

    public bool IsAnalyticsEventBlacklisted(string eventName) => Tests?.IsAnalyticsEventBlacklisted(eventName) == true;
}
