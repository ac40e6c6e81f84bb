using System.Net;
using Game.Account.AbTests;
using Game.Account.Players;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Publisher;

namespace Game.Screens.Links;

/// <summary>Writes invitations that players paste into other programs, with a link that leads to their server.</summary>
public sealed partial class Invitations
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial EnvironmentData Servers { get; }

    private string Host => Servers.MetagameUrl;

    /// <summary>Whether invitations make sense: the publisher has a community, and other machines can reach the player's server.</summary>
    public bool ArePossible => Publisher.IsDuokuChannel && Caches.Account.IsAbTestFeatureOn("invite_friend_button") && !IsOnlyHere(Host);

    /// <summary>An invitation to become the player's friend.</summary>
    public string ToFriends() => Write("share_friend_message_url", PlayerIds.DisplayablePlayerId(Caches.PlayerCache.PublicId), Caches.PlayerCache.PublicId, $"f={Caches.PlayerCache.PublicId}");

    /// <summary>An invitation to join the player's team.</summary>
    public string ToTeam(string code) => Write("share_link_join_team", code, PlayerIds.DisplayablePlayerId(Caches.PlayerCache.PublicId), $"m={code}");

    /// <summary>Whether the address means another machine if it is used elsewhere, such as "localhost".</summary>
    private static bool IsOnlyHere(string host) => host is "local" || host.Equals("localhost", StringComparison.OrdinalIgnoreCase) || (IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address));

    private string Write(string key, string code, string id, string query)
    {
        var host = Host.Contains(':', StringComparison.Ordinal) ? $"[{Host}]" : Host;
        var text = Localize(key, Caches.PlayerCache.Name, Publisher.StoreLink, code, id, $"thicket://{host}/?{query}");
        return Publisher.StoreLink.Length > 0 ? $"{text} {Localize("share_download", Publisher.StoreLink)}" : text;
    }
}
