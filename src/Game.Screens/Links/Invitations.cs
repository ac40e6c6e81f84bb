using System.Net;
using Game.Account.AbTests;
using Game.Account.Players;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Publisher;

namespace Game.Screens.Links;

/// <summary>Writes what players paste wherever they talk to others, with a link that leads to their server.</summary>
public sealed partial class Invitations
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial EnvironmentData Servers { get; }

    private string Host => Servers.MetagameUrl;

    /// <summary>The publisher has a community in which players look for each other, and the player is where others can come.</summary>
    public bool ArePossible => Publisher.IsDuokuChannel && Caches.Account.IsAbTestFeatureOn("invite_friend_button") && !IsOnlyHere(Host);

    /// <summary>Asks others to be the player's friends.</summary>
    public string ToFriends() => Write("share_friend_message_url", PlayerIds.DisplayablePlayerId(Caches.PlayerCache.PublicId), Caches.PlayerCache.PublicId, $"f={Caches.PlayerCache.PublicId}");

    /// <summary>Asks others to join the player's team.</summary>
    public string ToTeam(string code) => Write("share_link_join_team", code, PlayerIds.DisplayablePlayerId(Caches.PlayerCache.PublicId), $"m={code}");

    /// <summary>Whether the same address leads elsewhere on other machines.</summary>
    private static bool IsOnlyHere(string host) => host is "local" || host.Equals("localhost", StringComparison.OrdinalIgnoreCase) || (IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address));

    private string Write(string key, string code, string id, string query)
    {
        var host = Host.Contains(':', StringComparison.Ordinal) ? $"[{Host}]" : Host;
        var text = Localize(key, Caches.PlayerCache.Name, Publisher.StoreLink, code, id, $"thicket://{host}/?{query}");
        return Publisher.StoreLink.Length > 0 ? $"{text} {Localize("share_download", Publisher.StoreLink)}" : text;
    }
}
